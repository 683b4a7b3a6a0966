using Engine;

namespace Binding;

/// <summary>Shows one of two pictures in the world.</summary>
[Requires(typeof(SpriteRenderer))]
public class SpriteRendererBoolBinding : BoolBinding
{
    public Sprite? TrueSprite;
    public Sprite? FalseSprite;

    SpriteRenderer _renderer = null!;

    protected override void OnWake()
    {
        _renderer = Get<SpriteRenderer>()!;
        base.OnWake();
    }

    protected override void OnValueUpdated(bool instant) => _renderer.Show(BoolValue ? TrueSprite : FalseSprite);
}
