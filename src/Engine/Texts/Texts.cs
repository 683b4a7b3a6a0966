using System.Globalization;
using System.IO;
using System.Linq;
using System.Text.RegularExpressions;

namespace Engine;

/// <summary>A language of the game, with the name that its speakers give it.</summary>
public sealed record Locale(string Code, string NativeName)
{
    /// <summary>How numbers stand in its texts, whatever the machine is set to.</summary>
    public NumberFormatInfo Numbers { get; init; } = NumberFormatInfo.InvariantInfo;
}

/// <summary>What the game says, by table and key, in the language that the player chose.</summary>
public static class Texts
{
    static Dictionary<string, Dictionary<string, string[]>>? _tables;
    static List<Locale>? _locales;
    static int _selected;
    static bool _showsKeys;

    static Texts() => GameLoop.OnReset(Forget);

    /// <summary>Raised when another language was chosen; the new one is already in force.</summary>
    public static event Action<Locale>? LocaleChanged;

    public static IReadOnlyList<Locale> Locales
    {
        get
        {
            Load();
            return _locales!;
        }
    }

    public static Locale Selected => Locales[_selected];

    /// <summary>
    /// Whether every text is shown as "#" and its table and key, so that developers see what no translator can reach.
    /// </summary>
    public static bool ShowsKeys
    {
        get => _showsKeys;
        set
        {
            _showsKeys = value;
            LocaleChanged?.Invoke(Selected);
        }
    }

    /// <summary>Chooses a language. False when the game does not speak it.</summary>
    public static bool Select(string code)
    {
        var index = _locales?.FindIndex(l => l.Code == code) ?? Locales.ToList().FindIndex(l => l.Code == code);
        if (index < 0)
            return false;
        if (index == _selected)
            return true;
        _selected = index;
        LocaleChanged?.Invoke(Selected);
        return true;
    }

    /// <summary>The text, in the first language when the chosen one lacks it, or none.</summary>
    public static string? Find(string table, string key)
    {
        Load();
        if (!_tables!.TryGetValue(table, out var entries) || !entries.TryGetValue(key, out var columns))
            return null;
        if (_showsKeys)
            return $"#{table}/{key}";
        var text = _selected < columns.Length ? columns[_selected] : "";
        return text == "" ? columns[0] : text;
    }

    /// <summary>The text with its arguments filled in. A missing text is logged and shown by its key.</summary>
    public static string Get(string table, string key, params object?[] arguments)
    {
        if (Find(table, key) is not { } text)
        {
            Log.Error($"no text \"{key}\" in table \"{table}\"{Nearest.Hint(key, Keys(table))}");
            return key;
        }
        if (arguments.Length == 0)
            return text;
        try
        {
            return string.Format(Selected.Numbers, text, arguments);
        }
        catch (FormatException)
        {
            Log.Error($"The text \"{key}\" of table \"{table}\" asks for more than {arguments.Length} arguments: {text}");
            return text;
        }
    }

    public static IEnumerable<string> Keys(string table)
    {
        Load();
        return _tables!.TryGetValue(table, out var entries) ? entries.Keys : [];
    }

    /// <summary>
    /// Finds what translators have overlooked: tables that lack texts in a language, texts that lack a place such as {0}, and French marks
    /// that a line could leave alone at the beginning of the next one.
    /// </summary>
    public static IEnumerable<ContentProblem> CheckAll()
    {
        Load();
        foreach (var (path, file) in DataFolders.ContentFiles("texts", ".tsv").OrderBy(f => f.Key, StringComparer.Ordinal))
        {
            var number = 0;
            var missing = new List<(string Language, int Line, string Key)>();
            foreach (var line in path == "languages" ? [] : ReadLines(file))
            {
                number++;
                var key = line.Split('\t')[0];
                if (number == 1 || !_tables![TableOf(path)].TryGetValue(key, out var texts))
                    continue;
                for (var i = 1; i < texts.Length; i++)
                {
                    if (texts[i] == "")
                        missing.Add((_locales![i].Code, number, key));
                    else if (FindGap(texts[i], texts[0]) is { } gap)
                        yield return new(ContentProblem.RelativeName(file), number, $"\"{key}\" has {gap} in {_locales![i].NativeName}");
                }
            }
            // A new language lacks all texts. A problem for each of them would bury the others.
            foreach (var texts in missing.GroupBy(static text => text.Language))
            {
                var first = string.Join(", ", texts.Take(5).Select(static text => text.Key));
                yield return new(ContentProblem.RelativeName(file), texts.First().Line,
                    $"column \"{texts.Key}\" lacks {texts.Count()} of {number - 1} texts, beginning with {first}");
            }
        }
    }

    static string? FindGap(string text, string original)
    {
        if (Regex.Match(text, " [!?:;»]") is { Success: true } mark)
            return $"an ordinary space before \"{mark.Value[1]}\", not a non-breaking one (U+00A0),";
        var (present, wanted) = (PlacesIn(text), PlacesIn(original));
        return present == wanted ? null : $"not the places {wanted}, but {present},";
    }

    static string PlacesIn(string text) => string.Join(" ", Regex.Matches(text, @"\{\d+").Select(m => m.Value + "}").Distinct().Order());

    static void Load()
    {
        if (_tables != null)
            return;
        _tables = new(StringComparer.OrdinalIgnoreCase);
        var files = DataFolders.ContentFiles("texts", ".tsv");
        _locales = ReadLocales(files.Remove("languages", out var languages) ? languages : "");
        foreach (var (path, file) in files.OrderBy(f => f.Key, StringComparer.Ordinal))
        {
            var table = TableOf(path);
            if (!_tables.TryGetValue(table, out var entries))
            {
                entries = [];
                _tables[table] = entries;
            }
            ReadTable(file, entries);
        }
    }

    /// <summary>The table to which a file belongs. A folder adds to the tables beside it: what is new brings its own texts.</summary>
    static string TableOf(string path) => path[(path.LastIndexOf('/') + 1)..];

    static List<Locale> ReadLocales(string file)
    {
        var locales = new List<Locale>();
        foreach (var line in ReadLines(file).Skip(1))
        {
            if (line.Split('\t') is not [var code, var name, .. var rest])
                continue;
            var point = rest is [{ Length: > 0 } sign, ..] ? sign : ".";
            locales.Add(new(code, name) { Numbers = new() { NumberDecimalSeparator = point } });
        }
        return locales.Count > 0 ? locales : [new("en", "English")];
    }

    static string[] ReadLines(string file)
    {
        try
        {
            return File.Exists(file) ? File.ReadAllLines(file) : [];
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Assets.Report(new(ContentProblem.RelativeName(file), 0, e.Message));
            return [];
        }
    }

    static void ReadTable(string file, Dictionary<string, string[]> entries)
    {
        int[]? columns = null;
        var number = 0;
        foreach (var line in ReadLines(file))
        {
            number++;
            if (line == "")
                continue;
            var cells = line.Split('\t');
            if (columns == null)
            {
                // Columns may stand in any order; each language knows its own.
                columns = _locales!.Select(l => Array.IndexOf(cells, l.Code)).ToArray();
                continue;
            }
            var texts = Array.ConvertAll(columns, c => c > 0 && c < cells.Length ? cells[c].Replace("\\n", "\n") : "");
            if (texts[0] == "")
                Assets.Report(new(ContentProblem.RelativeName(file), number, $"\"{cells[0]}\" has no text in {_locales![0].NativeName}"));
            if (!entries.TryAdd(cells[0], texts))
                Assets.Report(new(ContentProblem.RelativeName(file), number, $"there is another text \"{cells[0]}\""));
        }
    }

    public static void Forget()
    {
        _tables = null;
        _locales = null;
        _selected = 0;
        _showsKeys = false;
        LocaleChanged = null;
    }
}
