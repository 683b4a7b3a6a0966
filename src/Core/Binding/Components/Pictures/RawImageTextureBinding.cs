using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>Shows a picture made while the game runs, and nothing at all while there is none.</summary>
[Requires(typeof(RawImage))]
public class RawImageTextureBinding : BaseBinding<TextureProperty>
{
    RawImage _image = null!;

    protected override void OnWake()
    {
        _image = Get<RawImage>()!;
        base.OnWake();
    }

    // Without any texture the image would be a plain area.
    protected override void OnValueUpdated(bool instant) => _image.Texture = TypedProperty!.Value ?? Sprite.Clear;
}
