using Engine;

namespace Binding;

/// <summary>Gives a picture in the world one of two colours. Both are invisible until they are set.</summary>
[Requires(typeof(SpriteRenderer))]
public class SpriteRendererColorBoolBinding : BoolBinding
{
    public Color PositiveColor;
    public Color NegativeColor;

    protected override void OnValueUpdated(bool instant) => Get<SpriteRenderer>()!.Color = BoolValue ? PositiveColor : NegativeColor;
}
