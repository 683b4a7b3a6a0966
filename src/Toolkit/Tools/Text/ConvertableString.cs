using System.Globalization;

namespace Varnholt.Tools;

/// <summary>A setting kept as text and read as the number, switch or list that its place needs.</summary>
public struct ConvertableString
{
    public string? Data;

    public ConvertableString(string? data) => Data = data;

    public ConvertableString(int value) => Data = value.ToString(CultureInfo.InvariantCulture);

    public ConvertableString(IEnumerable<int> values) => Data = Join(values);

    public ConvertableString(IEnumerable<long> values) => Data = Join(values);

    public ConvertableString(IEnumerable<float> values) => Data = Join(values);

    public ConvertableString(IEnumerable<double> values) => Data = Join(values);

    public ConvertableString(IEnumerable<bool> values) => Data = Join(values);

    public static implicit operator ConvertableString(string? text) => new(text);

    public static implicit operator string?(ConvertableString value) => value.Data;

    public static implicit operator int(ConvertableString value) => ConvertableStringHelper.StringToInt(value.Data);

    public static implicit operator long(ConvertableString value) => ConvertableStringHelper.StringToLong(value.Data);

    public static implicit operator float(ConvertableString value) => ConvertableStringHelper.StringToFloat(value.Data);

    public static implicit operator double(ConvertableString value) => ConvertableStringHelper.StringToDouble(value.Data);

    public static implicit operator bool(ConvertableString value) => ConvertableStringHelper.StringToBool(value.Data);

    public override readonly string? ToString() => Data;

    static string Join<T>(IEnumerable<T> values) where T : IConvertible
    {
        var texts = new List<string>();
        foreach (var value in values)
            texts.Add(value.ToString(CultureInfo.InvariantCulture));
        return string.Join(ConvertableStringHelper.Separator, texts);
    }
}
