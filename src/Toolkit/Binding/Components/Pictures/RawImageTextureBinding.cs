using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>Shows a picture made while the game runs, and nothing at all while there is none.</summary>
[Requires(typeof(RawImage))]
public class RawImageTextureBinding : BaseBinding<TextureProperty>
{
    // Without any texture the image would be a plain area.
    protected override void OnValueUpdated(bool instant) => Get<RawImage>()!.Texture = TypedProperty!.Value ?? Sprite.Clear;
}
