using Engine;

namespace Varnholt.Tools;

/// <summary>Changes one side of a sprite's colour and keeps the other.</summary>
public static class SpriteRendererColorSetters
{
    public static void SetAlpha(this SpriteRenderer renderer, float alpha) => renderer.Color = renderer.Color.WithAlpha(alpha);

    public static void SetColorOnly(this SpriteRenderer renderer, Color color) => renderer.Color = color.WithAlpha(renderer.Color.A);
}
