using System.Linq;

namespace DevTools.Sheets;

/// <summary>Reads several values out of one cell, or one value each out of cells that lie side by side.</summary>
public abstract class ArrayVarGetter<T>(GoogleTableData host) where T : struct
{
    public T[] this[int row, int col, char separator, T[] defaultValue] => Get(row, col, separator, out var result) ? result : defaultValue;

    public T[] this[int row, int col, T[] defaultValue] => Get(row, col, out var result) ? result : defaultValue;

    public bool Get(int row, int col, char separator, out T[] result) => Parse(host.GetVar(col, row).Split(separator), out result);

    /// <summary>Reads values that are separated by blanks.</summary>
    public bool Get(int row, int col, out T[] result) => Parse(host.GetVar(col, row).Split((char[]?)null), out result);

    /// <summary>Reads down a column. Without a count it ends at the last cell that has a text.</summary>
    public T[] ParseRows(int initialRow, int initialCol, int count = -1) =>
        ParseCells(count, initialRow, host.RowCount, row => host.GetVar(initialCol, row));

    /// <summary>Reads along a row. Without a count it ends at the last cell that has a text.</summary>
    public T[] ParseCols(int initialRow, int initialCol, int count = -1) =>
        ParseCells(count, initialCol, host.ColCount, col => host.GetVar(col, initialRow));

    protected abstract bool TryParse(string s, out T result);

    /// <summary>A text that is no such value counts as 0, and the answer is false.</summary>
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

    T[] ParseCells(int count, int first, int end, Func<int, string> cell)
    {
        Parse([.. Enumerable.Range(first, Count(count, first, end, cell)).Select(cell)], out var result);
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
