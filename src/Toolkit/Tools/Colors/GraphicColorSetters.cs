using Engine;

namespace Varnholt.Tools;

/// <summary>Changes one side of an interface picture's colour and keeps the other.</summary>
public static class GraphicColorSetters
{
    public static void SetAlpha(this Graphic graphic, float alpha) => graphic.Color = graphic.Color.WithAlpha(alpha);

    public static void SetColorOnly(this Graphic graphic, Color color) => graphic.Color = color.WithAlpha(graphic.Color.A);
}
