using Engine;

namespace Varnholt.Tools;

/// <summary>Wraps a text in the tag that colours it on the screen.</summary>
public static class StringColorFormatter
{
    /// <param name="color">The colour as hexadecimal digits, with or without "#".</param>
    public static string GetColored<T>(T value, string color) =>
        color.Contains('#') ? $"<color={color}>{value}</color>" : $"<color=#{color}>{value}</color>";

    public static string GetColored<T>(T value, Color color) => GetColored(value, color.ToString());

    public static string SetColor(this string text, string color) => GetColored(text, color);

    public static string SetColor(this string text, Color color) => GetColored(text, color);
}
