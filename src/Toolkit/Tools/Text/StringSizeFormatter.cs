using System.Globalization;

namespace Varnholt.Tools;

/// <summary>Wraps a text in the tag that changes its size on the screen.</summary>
public static class StringSizeFormatter
{
    public static string SetSizeInPercent(this string text, int size) =>
        string.Create(CultureInfo.InvariantCulture, $"<size={size}%>{text}</size>");
}
