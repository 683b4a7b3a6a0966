using System.Globalization;

namespace DevTools.Sheets;

/// <summary>Reads the cells of a table as values of one type.</summary>
public abstract class VarGetter<T>(GoogleTableData host)
{
    public T this[int row, int col, T defaultValue] => Get(row, col, out var result) ? result : defaultValue;

    public bool Get(int row, int col, out T result) => TryParse(host.GetVar(col, row), out result);

    protected abstract bool TryParse(string s, out T result);
}

/// <summary>"true", "false" in any case, or a number, of which only 0 is false.</summary>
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
    protected override bool TryParse(string s, out long result) => long.TryParse(s, NumberStyles.Integer, CultureInfo.InvariantCulture, out result);
}

public sealed class FloatVarGetter(GoogleTableData host) : VarGetter<float>(host)
{
    protected override bool TryParse(string s, out float result) => Numbers.TryFloat(s, out result);
}

public sealed class DoubleVarGetter(GoogleTableData host) : VarGetter<double>(host)
{
    protected override bool TryParse(string s, out double result) => Numbers.TryDouble(s, out result);
}

/// <summary>An empty cell has no text.</summary>
public sealed class StringVarGetter(GoogleTableData host) : VarGetter<string>(host)
{
    protected override bool TryParse(string s, out string result) => (result = s) != "";
}

/// <summary>Numbers as every country writes them in tables: with a point, and without signs between thousands.</summary>
static class Numbers
{
    public static bool TryInt(string s, out int result) => int.TryParse(s, NumberStyles.Integer, CultureInfo.InvariantCulture, out result);

    public static bool TryFloat(string s, out float result) => float.TryParse(s, NumberStyles.Float, CultureInfo.InvariantCulture, out result);

    public static bool TryDouble(string s, out double result) => double.TryParse(s, NumberStyles.Float, CultureInfo.InvariantCulture, out result);
}
