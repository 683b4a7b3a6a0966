using Engine;

namespace Binding;

/// <summary>Shows the picture of the switch that was switched on last.</summary>
[Requires(typeof(Image))]
public class ImageSpriteBoolsBinding : BoolsBinding<Sprite>
{
    /// <summary>The picture of each path.</summary>
    public Sprite?[] TrueSprites = [];

    /// <summary>The picture to show while all are off; without it the image is hidden.</summary>
    public Sprite? AllFalseSprite;

    protected override Sprite?[] Looks => TrueSprites;

    protected override Sprite? AllFalseLook => AllFalseSprite;

    protected override void Show(Sprite? sprite) => Get<Image>()!.Show(sprite);
}
