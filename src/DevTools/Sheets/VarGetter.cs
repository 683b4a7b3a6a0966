using System.Globalization;

namespace DevTools.Sheets;

/// <summary>Reads the cells of a table as values of one type.</summary>
public abstract class VarGetter<T>(GoogleTableData host)
{
    public T this[int row, int col, T defaultValue] => Get(row, col, out var result) ? result : defaultValue;

    public bool Get(int row, int col, out T result) => TryParse(host.GetVar(col, row), out result);

    protected abstract bool TryParse(string s, out T result);
}

/// <summary>Reads "true" and "false", in small or large letters, or a number, of which only 0 is false.</summary>
public sealed class BoolVarGetter(GoogleTableData host) : VarGetter<bool>(host)
{
    protected override bool TryParse(string s, out bool result)
    {
        if (bool.TryParse(s, out result))
            return true;
        var isNumber = Numbers.TryInt(s, out var number);
        result = isNumber && number != 0;
        return isNumber;
    }
}

public sealed class IntVarGetter(GoogleTableData host) : VarGetter<int>(host)
{
    protected override bool TryParse(string s, out int result) => Numbers.TryInt(s, out result);
}

public sealed class LongVarGetter(GoogleTableData host) : VarGetter<long>(host)
{
    protected override bool TryParse(string s, out long result) => Numbers.TryLong(s, out result);
}

public sealed class FloatVarGetter(GoogleTableData host) : VarGetter<float>(host)
{
    protected override bool TryParse(string s, out float result) => Numbers.TryFloat(s, out result);
}

public sealed class DoubleVarGetter(GoogleTableData host) : VarGetter<double>(host)
{
    protected override bool TryParse(string s, out double result) => Numbers.TryDouble(s, out result);
}

/// <summary>Reads texts. An empty cell has none.</summary>
public sealed class StringVarGetter(GoogleTableData host) : VarGetter<string>(host)
{
    protected override bool TryParse(string s, out string result)
    {
        result = s;
        return s != "";
    }
}

/// <summary>Reads numbers with a point before the fraction, whatever the language of the computer is.</summary>
static class Numbers
{
    public static bool TryInt(string s, out int result) =>
        int.TryParse(s, NumberStyles.Integer, CultureInfo.InvariantCulture, out result);

    public static bool TryLong(string s, out long result) =>
        long.TryParse(s, NumberStyles.Integer, CultureInfo.InvariantCulture, out result);

    public static bool TryFloat(string s, out float result) =>
        float.TryParse(s, NumberStyles.Float, CultureInfo.InvariantCulture, out result);

    public static bool TryDouble(string s, out double result) =>
        double.TryParse(s, NumberStyles.Float, CultureInfo.InvariantCulture, out result);
}
