using System.Globalization;
using Engine;

namespace SVCore;

/// <summary>What the components that show texts of the tables have in common: their length and their letters.</summary>
static class LocalizedText
{
    /// <param name="limit">0 or less is no limit.</param>
    /// <param name="keepsEnd">Of a text that is too long the end stays.</param>
    public static string Cut(string text, int limit, bool keepsEnd) =>
        limit <= 0 || text.Length <= limit ? text : keepsEnd ? text[^limit..] : text[..limit];

    public static string Raise(string text, bool forceUpperCase) => forceUpperCase ? text.ToUpper(CultureInfo.InvariantCulture) : text;
}
