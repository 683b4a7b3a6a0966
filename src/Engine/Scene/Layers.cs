namespace Engine;

/// <summary>Named groups of objects. A camera, a light touch or a ray sees only the layers of its mask.</summary>
public static class Layers
{
    const int Most = 32;
    static readonly List<string> _names = ["Default"];

    /// <summary>The number of a layer; a new name gets the next free one.</summary>
    public static int Named(string name)
    {
        var i = _names.IndexOf(name);
        if (i >= 0)
            return i;
        if (_names.Count == Most)
            throw new InvalidOperationException($"There is room for {Most} layers, none for \"{name}\".");
        _names.Add(name);
        return _names.Count - 1;
    }

    public static string NameOf(int layer) => layer >= 0 && layer < _names.Count ? _names[layer] : "";

    public static int Mask(params ReadOnlySpan<string> names)
    {
        var mask = 0;
        foreach (var name in names)
            mask |= 1 << Named(name);
        return mask;
    }
}
