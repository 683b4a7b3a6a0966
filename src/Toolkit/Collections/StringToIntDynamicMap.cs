namespace Varnholt.Tools.Collections;

/// <summary>Gives every text a small number in order of appearance, whatever the case of its letters.</summary>
public class StringToIntDynamicMap
{
    readonly List<string> _data = [];
    readonly Dictionary<string, int> _indecies = [];

    public StringToIntDynamicMap() { }

    public StringToIntDynamicMap(List<string> texts)
    {
        foreach (var text in texts)
            Register(text);
    }

    /// <summary>The text as it was first registered; an unknown number gives the empty text.</summary>
    public string this[int index] => (uint)index < (uint)_data.Count ? _data[index] : "";

    public int this[string text] => GetOrAdd(text);

    public int GetOrAdd(string text) =>
        _indecies.TryGetValue(text.ToLowerInvariant(), out int index) ? index : Register(text);

    /// <summary>Adds a text that must be new.</summary>
    public int Register(string text)
    {
        _indecies.Add(text.ToLowerInvariant(), _data.Count);
        _data.Add(text);
        return _data.Count - 1;
    }
}
