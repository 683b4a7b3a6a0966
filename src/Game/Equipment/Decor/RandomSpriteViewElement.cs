using Engine;

namespace Game.Equipment;

/// <summary>Shows one of several pictures.</summary>
public sealed class RandomSpriteViewElement : RandomViewElement
{
    public Sprite[] Sprites = [];
    public SpriteRenderer? Renderer;

    protected override void Apply(int seed)
    {
        if (Renderer != null && Pick(Sprites, seed) is { } sprite)
            Renderer.Sprite = sprite;
    }
}
