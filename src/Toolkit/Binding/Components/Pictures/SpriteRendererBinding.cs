using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>Shows the picture of the property in the world.</summary>
[Requires(typeof(SpriteRenderer))]
public class SpriteRendererBinding : BaseBinding<SpriteProperty>
{
    /// <summary>The picture to show while the property has none.</summary>
    public Sprite? DefaultSprite;

    protected override void OnValueUpdated(bool instant) => Get<SpriteRenderer>()!.Show(TypedProperty!.Value ?? DefaultSprite);
}
