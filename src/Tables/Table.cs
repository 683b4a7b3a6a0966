using System.Linq;
using DevTools.Sheets;
using Engine;

namespace Tables;

/// <summary>A table that designers write, with tabs between the columns. The first line has the names of the columns.</summary>
sealed class Table
{
    public const string Folder = "config/balance";

    readonly List<Row> _rows = [];

    Table(string file, Mistakes mistakes) => (File, Mistakes) = (file, mistakes);

    /// <summary>A changed table that is tried out now, in place of the one in the folder.</summary>
    public static (string Name, GoogleTableData Data)? Proposed { get; set; }

    public string File { get; }

    public Mistakes Mistakes { get; }

    public string[] Columns { get; private set; } = [];

    public IReadOnlyList<Row> Rows => _rows;

    public static string FileOf(string name) => $"content/{Folder}/{name}.tsv";

    /// <summary>
    /// Reads a table, and the lines that files of the same name in the folders below add to it, for example for a new machine.
    /// </summary>
    public static Table Read(string name, Mistakes mistakes)
    {
        var whole = ReadFile(name, mistakes);
        foreach (var path in AddedFiles().Where(path => NameOf(path) == name))
        {
            var added = ReadFile(path, mistakes);
            if (added.Columns.AsSpan().SequenceEqual(whole.Columns))
                whole._rows.AddRange(added._rows);
            else
                mistakes.Add(added.File, 1, $"here must stand the same columns as in the first line of {whole.File}");
        }
        return whole;
    }

    /// <summary>Reports files in the folders below that would never be read, because no table has their name.</summary>
    public static void CheckNames(Mistakes mistakes)
    {
        var known = DataFolders.ContentFiles(Folder, ".tsv").Keys.Where(path => !path.Contains('/')).ToArray();
        foreach (var path in AddedFiles().Where(path => !known.Contains(NameOf(path))))
        {
            var name = NameOf(path);
            mistakes.Add(FileOf(path), 1, $"there is no table \"{name}\" to which it could add anything{Nearest.Hint(name, known)}");
        }
    }

    static IEnumerable<string> AddedFiles() =>
        DataFolders.ContentFiles(Folder, ".tsv").Keys.Where(path => path.Contains('/')).Order(StringComparer.Ordinal);

    static string NameOf(string path) => path[(path.LastIndexOf('/') + 1)..];

    static Table ReadFile(string name, Mistakes mistakes)
    {
        var table = new Table(FileOf(name), mistakes);
        var file = DataFolders.ContentFile($"{Folder}/{name}.tsv");
        if (Proposed is { } proposed && proposed.Name == name)
            table.Take(proposed.Data);
        else if (System.IO.File.Exists(file))
            table.Take(TableFileReader.Read(file));
        else
            mistakes.Add(table.File, 1, "there is no such table");
        return table;
    }

    void Take(GoogleTableData data)
    {
        Columns = ColumnsOf(data);
        for (var row = 1; row < data.RowCount; row++)
        {
            if (data.CellsIn(row) > Columns.Length)
                Mistakes.Add(File, row + 1, $"{data.CellsIn(row)} cells, but only {Columns.Length} columns");
            else if (data.CellsIn(row) > 1 || data.GetVar(0, row) != "")
                _rows.Add(new(this, data, row));
        }
    }

    public static string[] ColumnsOf(GoogleTableData data) => [.. Enumerable.Range(0, data.CellsIn(0)).Select(col => data.GetVar(col, 0))];

    /// <summary>Reports rows that have the same values in these columns as another one.</summary>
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
