using Engine;

namespace Binding;

/// <summary>Shows one of two pictures.</summary>
[Requires(typeof(Image))]
public class ImageSpriteBoolBinding : BoolBinding
{
    public Sprite? TrueSprite;
    public Sprite? FalseSprite;

    /// <summary>The rectangle takes the size of the picture.</summary>
    public bool UseNativeSize;

    Image _image = null!;

    protected override void OnWake()
    {
        _image = Get<Image>()!;
        base.OnWake();
    }

    protected override void OnValueUpdated(bool instant)
    {
        _image.Show(BoolValue ? TrueSprite : FalseSprite);
        if (UseNativeSize)
            _image.SetNativeSize();
    }
}
