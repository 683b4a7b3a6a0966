using System.Globalization;
using System.IO;
using System.Linq;
using System.Net;
using System.Net.Http;
using System.Text.RegularExpressions;
using Engine;

namespace DevTools.Sheets;

/// <summary>
/// Downloads a sheet as text with tabs, for which nobody has to sign in, and can go through it cell by cell. Each download needs its own
/// reader.
/// </summary>
public partial class TsvReader : IGoogleSheetReader
{
    static readonly TimeSpan _patience = TimeSpan.FromSeconds(30);

    readonly List<List<string>> _data = [];
    int _gid, _line = -1, _cell = -1;
    string _url = "";
    IGoogleSheetReader.SelectEntriesDelegate? _selectEntriesCallback;
    bool _haveLine, _haveCell;

    public bool HaveCellData => _haveCell;

    public virtual void Execute(IGoogleSheetReader.SelectEntriesDelegate selectEntriesCallback, string spreadsheetID, int gid)
    {
        Begin(selectEntriesCallback, gid);
        _url = $"{SpreadsheetService.Address}spreadsheets/d/{Uri.EscapeDataString(spreadsheetID)}/export?hl=en&exportFormat=tsv&gid="
            + gid.ToString(CultureInfo.InvariantCulture);
        using var client = new HttpClient { Timeout = _patience };
        HttpResponseMessage? response = null;
        string body;
        try
        {
            response = client.Send(new(HttpMethod.Get, _url));
            using var reader = new StreamReader(response.Content.ReadAsStream());
            body = reader.ReadToEnd();
        }
        catch (Exception error) when (error is HttpRequestException or OperationCanceledException or IOException)
        {
            throw Fail(500, "none", error);
        }
        finally
        {
            response?.Dispose();
        }
        if (response.StatusCode != HttpStatusCode.OK)
            throw Fail((int)response.StatusCode, body, null);
        OnComplete(body);
    }

    /// <summary>Gives all lines, whichever sheet is asked for: there is only one.</summary>
    public GoogleTableData GetTableData(Sheet sheet) => new(_data);

    protected void Begin(IGoogleSheetReader.SelectEntriesDelegate selectEntriesCallback, int gid)
    {
        _selectEntriesCallback = selectEntriesCallback;
        _gid = gid;
    }

    protected void OnComplete(string result) => Deliver("", result.Split('\n').Select(static line => line.Split('\t').ToList()));

    /// <summary>Hands the lines over to the caller, who also gets the exceptions of what he does with them.</summary>
    protected void Deliver(string title, IEnumerable<List<string>> lines)
    {
        _data.AddRange(lines);
        _line = -1;
        _cell = -1;
        _haveLine = true;
        _haveCell = true;
        Log.Message($"Parsing complete, {_data.Count} lines");
        _selectEntriesCallback?.Invoke([new(_gid, title, _data.Count, _data.Count == 0 ? 0 : _data[0].Count)]);
    }

    IOException Fail(int code, string body, Exception? cause)
    {
        var message = $"Error while requesting url: {_url} code: {code} body: {body}";
        Log.Error(message);
        return new(message, cause);
    }

    public bool MoveNextLine(int count = 1)
    {
        for (; count > 0 && _line < _data.Count; count--)
        {
            _line++;
            _cell = -1;
        }
        _haveLine = _line >= 0 && _line < _data.Count;
        return _haveLine;
    }

    public bool MoveNextCell()
    {
        _cell++;
        _haveCell = _haveLine && _cell < GetCellCount();
        return _haveCell;
    }

    /// <summary>Counts the cells of the current line; -1 when there is none.</summary>
    public int GetCellCount() => _line >= 0 && _line < _data.Count ? _data[_line].Count : -1;

    public string? ReadString(string? def = "") => MoveNextCell() ? _data[_line][_cell].Trim() : def;

    public int ReadInt(int def = 0) => Numbers.TryInt(ReadString()!, out var value) ? value : def;

    public long ReadLong(long def = 0) => Numbers.TryLong(ReadString()!, out var value) ? value : def;

    /// <summary>Reads a number with a point or a comma, and with the signs that a spreadsheet puts around it.</summary>
    public float ReadFloat(float def = 0)
    {
        var text = ReadString()!.Replace(',', '.');
        return float.TryParse(text, NumberStyles.Any, CultureInfo.InvariantCulture, out var value) ? value : def;
    }

    /// <summary>Only "Y" is yes.</summary>
    public bool ReadBool(bool def = false) => MoveNextCell() ? _data[_line][_cell].Trim() == "Y" : def;

    public T ReadEnum<T>() where T : struct, Enum => ReadEnum<T>(default, logParsingErrors: true);

    public T ReadEnum<T>(T def, bool logParsingErrors = false) where T : struct, Enum
    {
        var text = ReadString()!;
        if (Enum.TryParse<T>(text, ignoreCase: true, out var value))
            return value;
        if (logParsingErrors)
            Log.Error($"Error while parsing enum {typeof(T).FullName}: \"{text}\" is none of its values");
        return def;
    }

    public string? ReadUUID()
    {
        var text = ReadString()!;
        return Uuid().IsMatch(text) ? text : null;
    }

    [GeneratedRegex("^[a-z0-9]{8}-[a-z0-9]{4}-[a-z0-9]{4}-[a-z0-9]{4}-[a-z0-9]{12}$")]
    private static partial Regex Uuid();
}
