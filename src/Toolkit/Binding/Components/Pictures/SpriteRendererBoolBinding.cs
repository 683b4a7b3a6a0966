using Engine;

namespace Binding;

/// <summary>Shows one of two pictures in the world.</summary>
[Requires(typeof(SpriteRenderer))]
public class SpriteRendererBoolBinding : BoolBinding
{
    public Sprite? TrueSprite;
    public Sprite? FalseSprite;

    protected override void OnValueUpdated(bool instant) => Get<SpriteRenderer>()!.Show(BoolValue ? TrueSprite : FalseSprite);
}
