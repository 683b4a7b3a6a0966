namespace DevTools.Sheets;

/// <summary>A sheet of a spreadsheet.</summary>
public sealed record Sheet(int SheetId, string Title, int RowCount, int ColumnCount);

/// <summary>Where tables come from: a file, a download, or the spreadsheet service itself.</summary>
public interface IGoogleSheetReader
{
    delegate void SelectEntriesDelegate(IReadOnlyList<Sheet> entries);

    /// <summary>Fetches a spreadsheet and hands over the sheets that were asked for. Waits until it is done.</summary>
    /// <exception cref="System.IO.IOException">There is nothing to hand over; the message says why.</exception>
    void Execute(SelectEntriesDelegate selectEntriesCallback, string spreadsheetID, int GID);

    GoogleTableData GetTableData(Sheet sheet);
}
