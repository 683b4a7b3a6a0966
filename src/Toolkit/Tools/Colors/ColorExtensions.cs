using Engine;

namespace Varnholt.Tools;

/// <summary>Replaces one channel of a colour, compares colours without their alpha, and writes them as text.</summary>
public static class ColorExtensions
{
    public static bool EqualsOpaque(this Color color, Color other) =>
        color.R == other.R && color.G == other.G && color.B == other.B;

    /// <summary>The colour as RRGGBBAA in hexadecimal digits, with "#" before them when asked for.</summary>
    public static string ToHexString(this Color color, bool withGrid = true) =>
        withGrid ? color.ToString() : color.ToString()[1..];

    public static Color WithAlpha(this Color color, float alpha) => color with { A = alpha };

    public static Color WithR(this Color color, float r) => color with { R = r };

    public static Color WithG(this Color color, float g) => color with { G = g };

    public static Color WithB(this Color color, float b) => color with { B = b };
}
