using System.Globalization;
using System.IO;
using Newtonsoft.Json;

namespace Engine;

/// <summary>
/// Small values under names, kept in one file of the player's folder. Changes reach the disk with
/// <see cref="Save"/>, which the engine also calls when the window is minimised and when the game ends.
/// </summary>
public static class Preferences
{
    static SortedDictionary<string, string>? _values;
    static readonly TimeSpan _patience = TimeSpan.FromSeconds(1);   // for a program that looks through all files
    static Task<bool> _writing = Task.FromResult(true);
    static bool _isChanged;
    static bool _isTorn;     // the file is damaged, so that it must not become the backup
    static bool _isLocked;   // the file cannot be read now, but may be sound: nothing is written over it

    static Preferences() => GameLoop.OnReset(Reload);

    static string File => Path.Combine(DataFolders.Player, "preferences.json");

    /// <summary>All values. The first who asks for one reads the file, and waits for the disk.</summary>
    static SortedDictionary<string, string> Values => _values ??= Read();

    public static bool Has(string key) => Values.ContainsKey(key);

    public static string GetText(string key, string fallback = "") => Values.GetValueOrDefault(key, fallback);

    public static int GetInt(string key, int fallback = 0) =>
        int.TryParse(GetText(key), NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value : fallback;

    public static float GetFloat(string key, float fallback = 0) =>
        float.TryParse(GetText(key), NumberStyles.Float, CultureInfo.InvariantCulture, out var value) ? value : fallback;

    public static void Set(string key, string value)
    {
        if (Values.TryGetValue(key, out var old) && old == value)
            return;
        Values[key] = value;
        _isChanged = true;
    }

    public static void Set(string key, int value) => Set(key, value.ToString(CultureInfo.InvariantCulture));

    public static void Set(string key, float value) => Set(key, value.ToString("R", CultureInfo.InvariantCulture));

    public static void Delete(string key) => _isChanged |= Values.Remove(key);

    /// <summary>Lets changes reach the disk. What it has refused goes there with the next call.</summary>
    public static void Save()
    {
        var isRefused = _writing is { IsCompleted: true, Result: false };
        if (!_isChanged && !isRefused || _isLocked)
            return;
        var file = File;
        var text = JsonConvert.SerializeObject(Values, Formatting.Indented);
        _isChanged = false;
        _writing = DiskWriter.Change(file, () =>
        {
            SafeFile.Write(file, text, keepFormer: !_isTorn);
            _isTorn = false;
        });
    }

    /// <summary>Lets everything reach the disk with the next <see cref="Save"/>, because somebody has deleted the file.</summary>
    public static void SaveAnew() => _isChanged = true;

    /// <summary>Forgets what is in memory; the next access reads the file again.</summary>
    public static void Reload()
    {
        DiskWriter.Finish(App.PatienceAtEnd());
        _values = null;
        _writing = Task.FromResult(true);
        _isChanged = false;
        _isTorn = false;
        _isLocked = false;
    }

    static SortedDictionary<string, string> Read()
    {
        if (Read(File) is { } values)
            return values;
        _isTorn = System.IO.File.Exists(File);
        if (Read(File + ".bak") is not { } former)
            return [];
        _isChanged = true;
        return former;
    }

    static SortedDictionary<string, string>? Read(string file)
    {
        try
        {
            return SafeFile.ReadText(file, _patience) is { } text
                ? JsonConvert.DeserializeObject<SortedDictionary<string, string>>(text) : null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or JsonException)
        {
            _isLocked |= e is not JsonException;
            Log.Warning($"{Path.GetFileName(file)} cannot be read: {e.Message}");
            return null;
        }
    }
}
