using System.Globalization;

namespace Engine.Synthesis;

/// <summary>
/// The key=value settings of one item of a sound file. The file's values were checked when it was read,
/// so reading them here cannot fail.
/// </summary>
sealed class SoundSettings
{
    public static readonly SoundSettings None = new();

    readonly Dictionary<string, string> _values = [];

    public IReadOnlyDictionary<string, string> Values => _values;

    public void Set(string key, string value) => _values[key] = value;

    public void Remove(string key) => _values.Remove(key);

    public bool Has(string key) => _values.ContainsKey(key);

    public string Text(string key, string fallback = "") => _values.GetValueOrDefault(key, fallback);

    public double Number(string key, double fallback = 0) =>
        _values.TryGetValue(key, out string? text) ? ParseNumber(text) : fallback;

    /// <summary>Numbers between colons.</summary>
    public double[] Numbers(string key, string fallback = "") => ParseNumbers(Text(key, fallback));

    /// <summary>Groups of numbers between commas, such as "110:3:2,215:3:2".</summary>
    public double[][] Groups(string key, string fallback = "") =>
        Array.ConvertAll(Text(key, fallback).Split(',', StringSplitOptions.RemoveEmptyEntries), ParseNumbers);

    /// <summary>These settings, with those of another item laid over them.</summary>
    public SoundSettings With(SoundSettings over)
    {
        if (over._values.Count == 0)
            return this;
        var both = new SoundSettings();
        foreach (var (key, value) in _values)
            both._values[key] = value;
        foreach (var (key, value) in over._values)
            both._values[key] = value;
        return both;
    }

    public static double ParseNumber(string text) => double.Parse(text, NumberStyles.Float, CultureInfo.InvariantCulture);

    static double[] ParseNumbers(string text) =>
        Array.ConvertAll(text.Split(':', StringSplitOptions.RemoveEmptyEntries), ParseNumber);
}
