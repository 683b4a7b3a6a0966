using System.IO;
using System.Linq;
using Engine;

namespace Tables;

/// <summary>A table as designers write it: tabs between the columns, the first line names them.</summary>
sealed class Table
{
    const string Folder = "config/balance";

    readonly List<Row> _rows = [];

    Table(string file, Mistakes mistakes) => (File, Mistakes) = (file, mistakes);

    public string File { get; }

    public Mistakes Mistakes { get; }

    public string[] Columns { get; private set; } = [];

    public IReadOnlyList<Row> Rows => _rows;

    /// <summary>The table of the game, and the lines that a machine or an event brings along in a folder of its own beside it.</summary>
    public static Table Read(string name, Mistakes mistakes)
    {
        var whole = ReadFile(name, mistakes);
        foreach (var path in DataFolders.ContentFiles(Folder, ".tsv").Keys.Order(StringComparer.Ordinal))
            if (path.EndsWith("/" + name, StringComparison.Ordinal))
                whole._rows.AddRange(ReadFile(path, mistakes)._rows);
        return whole;
    }

    static Table ReadFile(string name, Mistakes mistakes)
    {
        var path = $"{Folder}/{name}.tsv";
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
        var seen = new Dictionary<string, Row>();
        foreach (var row in _rows)
        {
            var key = string.Join(" ", columns.Select(c => row[c]));
            if (!seen.TryAdd(key, row))
                row.Report($"\"{key}\" stands in {seen[key].Place} already");
        }
    }
}
