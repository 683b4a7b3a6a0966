using System.Globalization;

namespace SVCore;

/// <summary>Cuts texts and turns them into capitals, for the components that show texts of the tables.</summary>
static class LocalizedText
{
    /// <param name="limit">The most characters; 0 or less for no limit.</param>
    /// <param name="keepsEnd">Keeps the end of a text that is too long, and not its beginning.</param>
    public static string Cut(string text, int limit, bool keepsEnd)
    {
        if (limit <= 0 || text.Length <= limit)
            return text;
        return keepsEnd ? text[^limit..] : text[..limit];
    }

    public static string Raise(string text, bool forceUpperCase) => forceUpperCase ? text.ToUpper(CultureInfo.InvariantCulture) : text;
}
