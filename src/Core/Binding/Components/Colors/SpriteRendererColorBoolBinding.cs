using Engine;

namespace Binding;

/// <summary>Gives a picture in the world one of two colours. Both are invisible until they are set.</summary>
[Requires(typeof(SpriteRenderer))]
public class SpriteRendererColorBoolBinding : BoolBinding
{
    public Color PositiveColor;
    public Color NegativeColor;

    SpriteRenderer _renderer = null!;

    protected override void OnWake()
    {
        _renderer = Get<SpriteRenderer>()!;
        base.OnWake();
    }

    protected override void OnValueUpdated(bool instant) => _renderer.Color = BoolValue ? PositiveColor : NegativeColor;
}
