using System.IO;

namespace DevTools.Sheets;

/// <summary>Gives importers the sheets of a spreadsheet, whichever way they come.</summary>
public sealed class GoogleTableTool(IGoogleSheetReader reader)
{
    public delegate void SelectEntriesDelegate(GoogleTableTool tool, IReadOnlyList<Sheet> entries);

    /// <summary>Reads a file when there is one of this name. A running game downloads, for nobody can sign in there.</summary>
    public static GoogleTableTool For(string spreadsheetID, bool isPlaying)
    {
        if (File.Exists(spreadsheetID))
            return new(new TableFileReader());
        return new(isPlaying ? new TsvReader() : new OAuth2Reader());
    }

    public void Execute(SelectEntriesDelegate selectEntriesCallback, string spreadsheetID, int GID) =>
        reader.Execute(entries => selectEntriesCallback(this, entries), spreadsheetID, GID);

    public GoogleTableData GetTableData(Sheet sheet) => reader.GetTableData(sheet);
}
