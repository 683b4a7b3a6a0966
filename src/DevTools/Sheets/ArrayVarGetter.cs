using System.Linq;

namespace DevTools.Sheets;

/// <summary>Reads several values out of one cell, or one value each out of cells that lie side by side.</summary>
public abstract class ArrayVarGetter<T>(GoogleTableData host) where T : struct
{
    public T[] this[int row, int col, char separator, T[] defaultValue] => Get(row, col, separator, out var result) ? result : defaultValue;

    public T[] this[int row, int col, T[] defaultValue] => Get(row, col, out var result) ? result : defaultValue;

    public bool Get(int row, int col, char separator, out T[] result) => Parse(host.GetVar(col, row).Split(separator), out result);

    /// <summary>The values stand between blanks.</summary>
    public bool Get(int row, int col, out T[] result) => Parse(host.GetVar(col, row).Split((char[]?)null), out result);

    /// <summary>Down a column, as far as something stands there.</summary>
    public T[] ParseRows(int initialRow, int initialCol, int count = -1) =>
        ParseCells(Count(count, initialRow, host.RowCount, row => host.GetVar(initialCol, row)), i => host.GetVar(initialCol, initialRow + i));

    /// <summary>Along a row, as far as something stands there.</summary>
    public T[] ParseCols(int initialRow, int initialCol, int count = -1) =>
        ParseCells(Count(count, initialCol, host.ColCount, col => host.GetVar(col, initialRow)), i => host.GetVar(initialCol + i, initialRow));

    protected abstract bool TryParse(string s, out T result);

    /// <summary>What cannot be read is 0 in its place.</summary>
    protected bool Parse(string[] strVal, out T[] result)
    {
        var isWhole = true;
        result = Array.ConvertAll(strVal, piece =>
        {
            isWhole &= TryParse(piece, out var value);
            return value;
        });
        return isWhole;
    }

    T[] ParseCells(int count, Func<int, string> cell)
    {
        Parse([.. Enumerable.Range(0, count).Select(cell)], out var result);
        return result;
    }

    static int Count(int asked, int first, int end, Func<int, string> cell)
    {
        if (asked != -1 && first + asked <= end)
            return asked;
        ArgumentOutOfRangeException.ThrowIfGreaterThan(first, end);
        while (end > first && cell(end - 1) == "")
            end--;
        return end - first;
    }
}

public sealed class IntArrayVarGetter(GoogleTableData host) : ArrayVarGetter<int>(host)
{
    protected override bool TryParse(string s, out int result) => Numbers.TryInt(s, out result);
}

public sealed class FloatArrayVarGetter(GoogleTableData host) : ArrayVarGetter<float>(host)
{
    protected override bool TryParse(string s, out float result) => Numbers.TryFloat(s, out result);
}

public sealed class DoubleArrayVarGetter(GoogleTableData host) : ArrayVarGetter<double>(host)
{
    protected override bool TryParse(string s, out double result) => Numbers.TryDouble(s, out result);
}
