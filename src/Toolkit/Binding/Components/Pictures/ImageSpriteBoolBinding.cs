using Engine;

namespace Binding;

/// <summary>Shows one of two pictures.</summary>
[Requires(typeof(Image))]
public class ImageSpriteBoolBinding : BoolBinding
{
    public Sprite? TrueSprite;
    public Sprite? FalseSprite;

    /// <summary>Whether the rectangle takes the size of the picture.</summary>
    public bool UseNativeSize;

    protected override void OnValueUpdated(bool instant)
    {
        var image = Get<Image>()!;
        image.Show(BoolValue ? TrueSprite : FalseSprite);
        if (UseNativeSize)
            image.SetNativeSize();
    }
}
