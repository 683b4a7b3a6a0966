using System.IO;
using System.Linq;
using Engine;

namespace Tables;

/// <summary>A table as designers write it: tabs between the columns, the first line names them.</summary>
sealed class Table
{
    readonly List<Row> _rows = [];

    Table(string file, Mistakes mistakes) => (File, Mistakes) = (file, mistakes);

    public string File { get; }

    public Mistakes Mistakes { get; }

    public string[] Columns { get; private set; } = [];

    public IReadOnlyList<Row> Rows => _rows;

    public static Table Read(string name, Mistakes mistakes)
    {
        var path = $"config/balance/{name}.tsv";
        var table = new Table($"content/{path}", mistakes);
        var file = DataFolders.ContentFile(path);
        if (!System.IO.File.Exists(file))
        {
            mistakes.Add(table.File, 1, "there is no such table");
            return table;
        }
        var number = 0;
        foreach (var line in System.IO.File.ReadLines(file))
        {
            number++;
            var cells = line.Split('\t');
            if (number == 1)
                table.Columns = cells;
            else if (line.Length > 0)
                table.Take(cells, number);
        }
        return table;
    }

    void Take(string[] cells, int number)
    {
        if (cells.Length > Columns.Length)
            Mistakes.Add(File, number, $"{cells.Length} cells, but only {Columns.Length} columns");
        else
            _rows.Add(new(this, number, cells));
    }

    /// <summary>Rows whose cells in a column are equal must not exist.</summary>
    public void ExpectUnique(params string[] columns)
    {
        var seen = new Dictionary<string, int>();
        foreach (var row in _rows)
        {
            var key = string.Join(" ", columns.Select(c => row[c]));
            if (!seen.TryAdd(key, row.Line))
                row.Report($"\"{key}\" stands in line {seen[key]} already");
        }
    }
}
