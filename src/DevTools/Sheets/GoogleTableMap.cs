namespace DevTools.Sheets;

/// <summary>Where the values of an enumeration stand in a row or a column: which column is the price, which the level.</summary>
public sealed class GoogleTableMap<T> where T : struct, Enum
{
    static readonly List<int> _zeroIntList = [];

    readonly Dictionary<T, List<int>> _map = [];
    readonly Dictionary<int, T> _mapIndex = [];

    /// <summary>The first place that has a value; -1 when the table was empty.</summary>
    public int Low { get; private set; } = -1;

    /// <summary>The last place that has a value; -1 when the table was empty.</summary>
    public int High { get; private set; } = -1;

    /// <summary>The first place of the value; 0 also when it has none.</summary>
    public int this[T value] => _map.TryGetValue(value, out var places) ? places[0] : 0;

    /// <summary>The value that stands at a place.</summary>
    public T this[int index] => _mapIndex.GetValueOrDefault(index);

    public IReadOnlyList<int> GetMap(T value) => _map.GetValueOrDefault(value, _zeroIntList);

    public static GoogleTableMap<T> Horizontal(GoogleTableData? data, int row, int low = 0, int high = int.MaxValue - 1) =>
        Make(data, data?.ColCount ?? 0, col => data!.GetVar(col, row), low, high);

    public static GoogleTableMap<T> Vertical(GoogleTableData? data, int col, int low = 0, int high = int.MaxValue - 1) =>
        Make(data, data?.RowCount ?? 0, row => data!.GetVar(col, row), low, high);

    static GoogleTableMap<T> Make(GoogleTableData? data, int count, Func<int, string> cell, int low, int high)
    {
        var map = new GoogleTableMap<T>();
        if (data is not { IsEmpty: false })
            return map;
        for (var i = low; i <= high && i < count; i++)
            if (Enum.TryParse<T>(cell(i), ignoreCase: true, out var value))
                map.Add(value, i);
        if (map._mapIndex.Count > 0)
            return map;
        map.Low = 0;
        map.High = 0;
        return map;
    }

    void Add(T value, int index)
    {
        if (Low < 0)
            Low = index;
        High = index;
        if (!_map.TryGetValue(value, out var places))
        {
            places = [];
            _map.Add(value, places);
        }
        places.Add(index);
        _mapIndex[index] = value;
    }
}
