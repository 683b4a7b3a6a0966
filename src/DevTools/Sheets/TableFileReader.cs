using System.IO;
using System.Linq;
using System.Text;

namespace DevTools.Sheets;

/// <summary>
/// Reads a table out of a file: what a spreadsheet saves as text, with tabs, commas or semicolons between the cells. The file takes the
/// place of the spreadsheet's id, and its name is that of the sheet.
/// </summary>
public sealed class TableFileReader : TsvReader
{
    public override void Execute(IGoogleSheetReader.SelectEntriesDelegate selectEntriesCallback, string spreadsheetID, int gid)
    {
        Begin(selectEntriesCallback, gid);
        Deliver(Path.GetFileNameWithoutExtension(spreadsheetID), ReadLines(spreadsheetID));
    }

    public static GoogleTableData Read(string file) => new(ReadLines(file));

    static List<List<string>> ReadLines(string file)
    {
        var text = File.ReadAllText(file);
        var isCsv = Path.GetExtension(file).Equals(".csv", StringComparison.OrdinalIgnoreCase);
        var lines = isCsv ? ReadCsv(text) : text.Split('\n').Select(static line => line.TrimEnd('\r').Split('\t').ToList()).ToList();
        if (lines is [.., [""]])
            lines.RemoveAt(lines.Count - 1);   // the end of the last line
        return lines;
    }

    /// <summary>
    /// Reads cells between commas, or between semicolons as in some countries. Cells that hold a separator, a quote or a new line stand in
    /// quotes.
    /// </summary>
    /// <exception cref="InvalidDataException">A quote is never closed, and the rest of the table would be one cell.</exception>
    internal static List<List<string>> ReadCsv(string text)
    {
        var head = text.Split('\n', 2)[0];
        var separator = head.Count(c => c == ';') > head.Count(c => c == ',') ? ';' : ',';
        List<List<string>> lines = [[]];
        var cell = new StringBuilder();
        var isQuoted = false;
        var quotedIn = 0;
        for (var i = 0; i < text.Length; i++)
        {
            var c = text[i];
            if (isQuoted && c == '"' && i + 1 < text.Length && text[i + 1] == '"')
            {
                cell.Append('"');
                i++;
            }
            else if (c == '"' && (isQuoted || cell.Length == 0))
            {
                isQuoted = !isQuoted;
                quotedIn = lines.Count;
            }
            else if (isQuoted || (c != separator && c is not ('\n' or '\r')))
                cell.Append(c);
            else if (c != '\r')
            {
                EndCell();
                if (c == '\n')
                    lines.Add([]);
            }
        }
        if (isQuoted)
            throw new InvalidDataException($"The quote that opens in row {quotedIn} is never closed.");
        EndCell();
        return lines;

        void EndCell()
        {
            lines[^1].Add(cell.ToString());
            cell.Clear();
        }
    }
}
