using System.Globalization;

namespace Varnholt.Tools;

/// <summary>Reads settings written as text. What cannot be read counts 0 or false.</summary>
public static class ConvertableStringHelper
{
    public const char Separator = ' ';

    public static int StringToInt(string? text) =>
        int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value : 0;

    public static long StringToLong(string? text) =>
        long.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value : 0;

    public static float StringToFloat(string? text) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var value) ? value : 0;

    public static double StringToDouble(string? text) =>
        double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var value) ? value : 0;

    /// <summary>True for "1", "+", "true" in any case and every whole number but "0".</summary>
    public static bool StringToBool(string? text)
    {
        if (string.IsNullOrWhiteSpace(text) || text is "0" or "-")
            return false;
        return text is "1" or "+"
            || text.Equals("true", StringComparison.OrdinalIgnoreCase)
            || int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out _);
    }

    public static List<int> ToListInt(this ConvertableString value) => ToListInt(value.Data);

    public static List<int> ToListInt(string? text) => ToList(text, StringToInt);

    public static List<long> ToListLong(this ConvertableString value) => ToListLong(value.Data);

    public static List<long> ToListLong(string? text) => ToList(text, StringToLong);

    public static List<float> ToListFloat(this ConvertableString value) => ToListFloat(value.Data);

    public static List<float> ToListFloat(string? text) => ToList(text, StringToFloat);

    public static List<double> ToListDouble(this ConvertableString value) => ToListDouble(value.Data);

    public static List<double> ToListDouble(string? text) => ToList(text, StringToDouble);

    public static List<bool> ToListBool(this ConvertableString value) => ToListBool(value.Data);

    public static List<bool> ToListBool(string? text) => ToList(text, StringToBool);

    static List<T> ToList<T>(string? text, Func<string?, T> convert)
    {
        var list = new List<T>();
        foreach (var piece in (text ?? "").Split(Separator, StringSplitOptions.RemoveEmptyEntries))
            list.Add(convert(piece));
        return list;
    }
}
