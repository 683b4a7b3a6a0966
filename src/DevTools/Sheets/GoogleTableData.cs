using System.Globalization;
using System.Linq;

namespace DevTools.Sheets;

/// <summary>
/// A table in memory. Rows may differ in length; a cell that is not there is empty. Rows and columns count from 0, and the row comes
/// first everywhere but in <see cref="GetVar"/>.
/// </summary>
public sealed class GoogleTableData
{
    /// <summary>A block of rows or columns that begins where something is written.</summary>
    /// <param name="To">The last one that belongs to it.</param>
    public readonly record struct TableEntityRange(string Data, int From, int To);

    readonly IReadOnlyList<IReadOnlyList<object?>> _values;

    /// <param name="subRow">Where the table begins in the one that it was cut from.</param>
    public GoogleTableData(IReadOnlyList<IReadOnlyList<object?>>? data, int subRow = 0, int subCol = 0)
    {
        _values = data ?? [];
        SubRow = subRow;
        SubCol = subCol;
        RowCount = _values.Count;
        ColCount = _values.Select(static row => row.Count).DefaultIfEmpty().Max();
    }

    public int RowCount { get; }

    /// <summary>The length of the longest row.</summary>
    public int ColCount { get; }

    public int SubRow { get; }
    public int SubCol { get; }
    public bool IsEmpty => RowCount == 0 || ColCount == 0;

    public BoolVarGetter Bool => field ??= new(this);
    public IntVarGetter Int => field ??= new(this);
    public LongVarGetter Long => field ??= new(this);
    public FloatVarGetter Float => field ??= new(this);
    public DoubleVarGetter Double => field ??= new(this);
    public StringVarGetter String => field ??= new(this);
    public IntArrayVarGetter IntArray => field ??= new(this);
    public FloatArrayVarGetter FloatArray => field ??= new(this);
    public DoubleArrayVarGetter DoubleArray => field ??= new(this);

    public string this[int row, int col, string defaultValue] => String[row, col, defaultValue];

    /// <summary>The text of a cell without the blanks around it.</summary>
    public string GetVar(int col, int row) =>
        row < RowCount && col < _values[row].Count ? Convert.ToString(_values[row][col], CultureInfo.InvariantCulture)?.Trim() ?? "" : "";

    public int CellsIn(int row) => row < RowCount ? _values[row].Count : 0;

    /// <summary>Each block reaches from its key to the one before the next key. What stands before the first key belongs to none.</summary>
    /// <param name="vertical">The keys stand below each other.</param>
    public List<TableEntityRange> GetEntityRanges(int row, int col, bool vertical = true)
    {
        var ranges = new List<TableEntityRange>(32);
        var to = (vertical ? RowCount : ColCount) - 1;
        for (var i = to; i >= (vertical ? row : col); i--)
        {
            var key = vertical ? GetVar(col, i) : GetVar(i, row);
            if (key == "")
                continue;
            ranges.Add(new(key, i, to));
            to = i - 1;
        }
        ranges.Reverse();
        return ranges;
    }

    /// <summary>Gives one block after the other. Use each before you ask for the next: they share their rows.</summary>
    public IEnumerable<GoogleTableData> VerticalSubRanges(int row, int col)
    {
        var rows = new List<IReadOnlyList<object?>>();
        foreach (var range in GetEntityRanges(row, col))
        {
            rows.Clear();
            for (var i = range.From; i <= range.To; i++)
                rows.Add(_values[i]);
            yield return new(rows, range.From, col);
        }
    }
}
