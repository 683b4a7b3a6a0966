using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Text.RegularExpressions;

namespace Varnholt.Tools;

/// <summary>Small text functions. None depends on the machine's language.</summary>
public static partial class StringExtensions
{
    /// <summary>Whether a text contains another one. A missing text contains nothing; call it by its class.</summary>
    public static bool Contains(this string? source, string toCheck, StringComparison comparison) =>
        source != null && source.IndexOf(toCheck, comparison) >= 0;

    /// <summary>Makes a single one of every doubled escape character.</summary>
    public static string RemoveEscapeChars(this string source, char escape) =>
        source.Replace(new string(escape, 2), escape.ToString());

    /// <summary>The place where the character stands for the n-th time, counted from 1; -1 when it does not.</summary>
    public static int IndexOfNth(this string text, char character, int n)
    {
        if (n < 1)
            return -1;
        int index = text.IndexOf(character);
        while (index >= 0 && --n > 0)
            index = text.IndexOf(character, index + 1);
        return index;
    }

    public static bool IsNullOrEmpty([NotNullWhen(false)] this string? text) => string.IsNullOrEmpty(text);

    [return: NotNullIfNotNull(nameof(text))]
    public static string? NormalizePath(this string? text) => text.NormalizePath('/', '\\');

    [return: NotNullIfNotNull(nameof(text))]
    public static string? NormalizePath(this string? text, char from, char to) => text?.Replace(from, to);

    /// <summary>Reads the digits that the text begins with: 12-5 gives 12.</summary>
    public static bool ParseIntFromBegin(this string? text, out int value, bool ignoreLeadingNonDigits = false)
    {
        value = 0;
        var run = LeadingRun(text, char.IsAsciiDigit, ignoreLeadingNonDigits);
        if (run.IsEmpty)
            return false;
        value = int.Parse(run, NumberStyles.None, CultureInfo.InvariantCulture);
        return true;
    }

    /// <summary>Reads the digits that the text ends with: 12-5 gives 5.</summary>
    public static bool ParseIntFromEnd(this string? text, out int value)
    {
        value = 0;
        var run = TrailingRun(text, char.IsAsciiDigit);
        if (run.IsEmpty)
            return false;
        value = int.Parse(run, NumberStyles.None, CultureInfo.InvariantCulture);
        return true;
    }

    public static bool ParseFloatFromBegin(this string? text, out float value, bool ignoreLeadingNonDigits = false) =>
        float.TryParse(LeadingRun(text, IsDigitOrDecimalSeparator, ignoreLeadingNonDigits), CultureInfo.InvariantCulture, out value);

    public static bool ParseFloatFromEnd(this string? text, out float value) =>
        float.TryParse(TrailingRun(text, IsDigitOrDecimalSeparator), CultureInfo.InvariantCulture, out value);

    public static bool IsDigitOrDecimalSeparator(char character) => char.IsAsciiDigit(character) || character is '-' or '.';

    /// <summary>The text before the last occurrence of something that it must contain.</summary>
    [return: NotNullIfNotNull(nameof(text))]
    public static string? RemoveLastOccurance(this string? text, string what) =>
        text?[..text.LastIndexOf(what, StringComparison.Ordinal)];

    /// <summary>The text before its last dot, of which it must have one.</summary>
    [return: NotNullIfNotNull(nameof(text))]
    public static string? WithoutExtension(this string? text) => text.RemoveLastOccurance(".");

    public static string ReplaceAt(this string text, int index, char character)
    {
        ArgumentNullException.ThrowIfNull(text, "input");
        var characters = text.ToCharArray();
        characters[index] = character;
        return new string(characters);
    }

    public static string ToUpperAt(this string text, int index) => text.ReplaceAt(index, char.ToUpperInvariant(text[index]));

    /// <summary>parseXMLNode becomes parse XML Node.</summary>
    public static string SplitCamelCase(this string text) => WordEnds().Replace(text, "$1 ");

    /// <summary>Splits a name like <see cref="SplitCamelCase"/>, with a capital in front.</summary>
    [return: NotNullIfNotNull(nameof(text))]
    public static string? SplitPascalCase(this string? text) =>
        string.IsNullOrEmpty(text) ? text : text.SplitCamelCase().ToUpperAt(0);

    /// <summary>Gives every word a capital.</summary>
    public static string ToProperCase(this string text) => CultureInfo.InvariantCulture.TextInfo.ToTitleCase(text);

    /// <summary>snake_case_name becomes SnakeCaseName.</summary>
    public static string ToTitleCase(this string text)
    {
        var result = new System.Text.StringBuilder(text.Length);
        for (int i = 0; i < text.Length; i++)
        {
            bool joins = text[i] == '_' && i + 1 < text.Length;
            if (joins)
                i++;
            result.Append(joins || i == 0 ? char.ToUpperInvariant(text[i]) : text[i]);
        }
        return result.ToString();
    }

    /// <summary>Reads whole numbers with commas between them; anything else is a format error.</summary>
    public static int[] ToIntArray(this string text) =>
        Array.ConvertAll(text.Split(','), piece => int.Parse(piece, NumberStyles.Integer, CultureInfo.InvariantCulture));

    public static string[] ToStrArray(this string text) => text.Split(',', StringSplitOptions.TrimEntries);

    static ReadOnlySpan<char> LeadingRun(string? text, Func<char, bool> belongs, bool skipOthersFirst)
    {
        int start = 0;
        while (skipOthersFirst && start < text?.Length && !belongs(text[start]))
            start++;
        int end = start;
        while (end < text?.Length && belongs(text[end]))
            end++;
        return text.AsSpan(start, end - start);
    }

    static ReadOnlySpan<char> TrailingRun(string? text, Func<char, bool> belongs)
    {
        int start = text?.Length ?? 0;
        while (start > 0 && belongs(text![start - 1]))
            start--;
        return text.AsSpan(start);
    }

    [GeneratedRegex("([a-z](?=[A-Z])|[A-Z](?=[A-Z][a-z]))")]
    private static partial Regex WordEnds();
}
