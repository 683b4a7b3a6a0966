using Engine;

namespace Varnholt.Tools;

/// <summary>Colours with one channel replaced, compared without their alpha, and as text.</summary>
public static class ColorExtensions
{
    public static bool EqualsOpaque(this Color color, Color other) =>
        color.R == other.R && color.G == other.G && color.B == other.B;

    /// <summary>RRGGBBAA in hexadecimal digits, with "#" before them when asked for.</summary>
    public static string ToHexString(this Color color, bool withGrid = true) =>
        withGrid ? color.ToString() : color.ToString()[1..];

    public static Color WithAlpha(this Color color, float alpha) => color with { A = alpha };

    public static Color WithR(this Color color, float r) => color with { R = r };

    public static Color WithG(this Color color, float g) => color with { G = g };

    public static Color WithB(this Color color, float b) => color with { B = b };
}
