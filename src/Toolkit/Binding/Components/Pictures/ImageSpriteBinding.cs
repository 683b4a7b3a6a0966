using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>Shows the picture of the property, mirrored when it says so.</summary>
[Requires(typeof(Image))]
public class ImageSpriteBinding : BaseBinding<SpriteProperty>
{
    /// <summary>The picture to show while the property has none.</summary>
    public Sprite? DefaultSprite;

    /// <summary>Whether the rectangle takes the size of each new picture.</summary>
    public bool SetNativeSize;

    /// <summary>Whether the picture's pivot stands where the rectangle was authored.</summary>
    public bool OffsetBySpritePivot;

    /// <summary>
    /// Whether the property first takes over the image's authored picture. Otherwise the image shows that of the property at once.
    /// </summary>
    public bool InitiateByImage;

    Image _image = null!;
    bool _isMirrored;
    Vector2 _position;

    protected override void OnWake()
    {
        _image = Get<Image>()!;
        _isMirrored = Transform.LocalScale.X < 0;
        _position = _image.Area.AnchoredPosition;
        base.OnWake();
    }

    protected override void OnValueUpdated(bool instant)
    {
        var property = TypedProperty!;
        if (InitiateByImage)
        {
            InitiateByImage = false;
            property.Value = _image.Sprite;
        }

        var before = _image.Sprite;
        _image.Show(property.Value ?? DefaultSprite);
        if (SetNativeSize && _image.Sprite != before)
            _image.SetNativeSize();

        var scale = Transform.LocalScale;
        if (scale.X < 0 != (_isMirrored != property.FlipX))
            Transform.LocalScale = scale with { X = -scale.X };

        if (OffsetBySpritePivot && _image.Sprite is { } sprite)
        {
            _image.Area.Pivot = sprite.Pivot * _image.UnitsPerPixel / _image.Area.Rect.Size;
            _image.Area.AnchoredPosition = _position;
        }
    }
}
