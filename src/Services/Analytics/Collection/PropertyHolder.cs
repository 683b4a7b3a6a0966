using System.Globalization;
using Newtonsoft.Json;

namespace Services.Analytics;

/// <summary>
/// Keeps what is known about the player's game as a whole, such as the variant of a trial that he plays, also for the next run of the game.
/// </summary>
public sealed class PropertyHolder
{
    readonly CacheFile _file = new(Constants.CachePropertiesFile);
    readonly Dictionary<string, object> _properties;
    string? _text;

    public PropertyHolder() => _properties = _file.Read<Dictionary<string, object>>() ?? [];

    public void SetString(string name, string value) => Set(name, value);

    public void SetBool(string name, bool value) => Set(name, value);

    public void SetLong(string name, long value) => Set(name, value);

    public void SetDouble(string name, double value) => Set(name, value);

    /// <summary>The stored text; the fallback when nothing is stored, and null when it is no text.</summary>
    public string? GetString(string name, string fallback) => _properties.TryGetValue(name, out var value) ? value as string : fallback;

    public string GrabPropertiesString() => _text ??= JsonConvert.SerializeObject(_properties);

    public void SaveProperties()
    {
        _text = null;
        _file.Write(new Dictionary<string, object>(_properties));
    }

    internal void Forget()
    {
        _text = null;
        _properties.Clear();
        _file.Delete();
    }

    void Set(string name, object value)
    {
        if (_properties.TryGetValue(name, out var stored) && TextOf(stored) == TextOf(value))
            return;
        _properties[name] = value;
        SaveProperties();
    }

    static string? TextOf(object? value) => Convert.ToString(value, CultureInfo.InvariantCulture);
}
