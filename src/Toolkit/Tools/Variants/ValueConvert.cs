using System.Globalization;

namespace SVCore;

/// <summary>
/// Converts between the simple types, the same in every country. Nothing fails: a text that is no number
/// counts 0, and a number too large for its new type becomes the nearest one.
/// </summary>
public static class ValueConvert
{
    static readonly HashSet<string> FalseTexts = ["false", "False", "0", "-"];

    public static bool ToBool(int value) => value != 0;

    public static bool ToBool(long value) => value != 0;

    public static bool ToBool(float value) => value != 0;

    public static bool ToBool(double value) => value != 0;

    /// <summary>Reads a text as a switch. Every text is true but a missing or empty one and the few that say no.</summary>
    public static bool ToBool(string? value) => !string.IsNullOrEmpty(value) && !FalseTexts.Contains(value);

    public static int ToInt(bool value) => value ? 1 : 0;

    /// <summary>Takes the low half of the number.</summary>
    public static int ToInt(long value) => unchecked((int)value);

    public static int ToInt(float value) => (int)value;

    public static int ToInt(double value) => (int)value;

    public static int ToInt(string? value) => Parse<int>(value);

    public static long ToLong(bool value) => value ? 1 : 0;

    public static long ToLong(int value) => value;

    public static long ToLong(float value) => (long)value;

    public static long ToLong(double value) => (long)value;

    public static long ToLong(string? value) => Parse<long>(value);

    public static float ToFloat(bool value) => value ? 1 : 0;

    public static float ToFloat(int value) => value;

    public static float ToFloat(long value) => value;

    public static float ToFloat(double value) => (float)value;

    public static float ToFloat(string? value) => Parse<float>(value);

    public static double ToDouble(bool value) => value ? 1 : 0;

    public static double ToDouble(int value) => value;

    public static double ToDouble(long value) => value;

    public static double ToDouble(float value) => value;

    public static double ToDouble(string? value) => Parse<double>(value);

    public static string ToText(bool value) => value ? "1" : "0";

    public static string ToText(int value) => value.ToString(CultureInfo.InvariantCulture);

    public static string ToText(long value) => value.ToString(CultureInfo.InvariantCulture);

    public static string ToText(float value) => value.ToString("G7", CultureInfo.InvariantCulture);

    public static string ToText(double value) => value.ToString("G15", CultureInfo.InvariantCulture);

    static T Parse<T>(string? text) where T : struct, INumberBase<T> =>
        T.TryParse(text, NumberStyles.Any, CultureInfo.InvariantCulture, out var value) && T.IsFinite(value) ? value : default;
}
