using System.IO;
using System.Linq;
using System.Text;
using DevTools.Sheets;
using Engine;

namespace Tables;

/// <summary>
/// Imports a table that designers have changed in their spreadsheet. It is tried out together with all others, and replaces the game's
/// table only when nothing is wrong.
/// </summary>
sealed class BalanceImporter : BaseGameBalanceImporter
{
    public override string BaseOutputPath => Table.Folder + "/";

    protected override void DoImport(GoogleTableTool tool, Sheet sheet)
    {
        var name = sheet.Title.Split(" - ")[^1];   // "Balance - trades" is the sheet "trades" of "Balance"
        var file = GetAbsoluteUserOutputPath() + name + ".tsv";
        if (!File.Exists(file))
        {
            var known = Directory.GetFiles(GetAbsoluteUserOutputPath(), "*.tsv").Select(Path.GetFileNameWithoutExtension);
            throw new InvalidDataException($"There is no table \"{name}\"{Nearest.Hint(name, known!)}");
        }
        var data = tool.GetTableData(sheet);
        var text = Write(data, Table.ColumnsOf(TableFileReader.Read(file)), out var mistakes);
        if (mistakes == 0)
            mistakes = TakeOver(name, data, () => SafeFile.Write(file, text));
        if (mistakes > 0)
            throw new InvalidDataException($"{name} has {mistakes} mistakes and was not imported. The game keeps its former table.");
    }

    /// <summary>Writes the table in the form that the game keeps: with the same columns as before, and tabs between them.</summary>
    string Write(GoogleTableData data, string[] columns, out int mistakes)
    {
        var found = 0;
        var here = Table.ColumnsOf(data);
        for (var col = 0; col < Math.Max(here.Length, columns.Length); col++)
            if (here.ElementAtOrDefault(col) != columns.ElementAtOrDefault(col))
                Tell(0, col, $"here stands \"{here.ElementAtOrDefault(col)}\" and not the column \"{columns.ElementAtOrDefault(col)}\"");
        var text = new StringBuilder();
        for (var row = 0; row < data.RowCount; row++)
        {
            var cells = Enumerable.Range(0, data.CellsIn(row)).Select(col => data.GetVar(col, row)).ToArray();
            for (var col = 0; col < cells.Length; col++)
                if (cells[col].AsSpan().IndexOfAny('\t', '\n', '\r') >= 0)
                    Tell(row, col, "a cell is one line without tabs");
            text.AppendJoin('\t', cells).Append('\n');
        }
        mistakes = found;
        return text.ToString();

        void Tell(int row, int col, string message)
        {
            found++;
            TableError(row, col, message);
        }
    }

    /// <returns>The number of mistakes that keep the table from being imported.</returns>
    int TakeOver(string name, GoogleTableData data, Action write)
    {
        var mistakes = new Mistakes();
        Table.Proposed = (name, data);
        try
        {
            if (!BuiltContent.TryMake(mistakes, write))
                return Math.Max(1, mistakes.Count);
        }
        finally
        {
            Table.Proposed = null;
        }
        foreach (var mistake in mistakes.Found)
        {
            if (mistake.File == Table.FileOf(name))
                TableError(mistake.Line - 1, Math.Max(0, mistake.Column - 1), mistake.Text);
            else
                Log.Error(mistake.ToString());
        }
        return mistakes.Count;
    }
}
