namespace Engine;

/// <summary>
/// Values by name that change how graphics look. Many can share one; who wants to differ takes a copy.
/// "_Saturation" and "_Lightness" work on every graphic, others mean something to those who know them.
/// </summary>
public sealed class Material : Asset
{
    readonly Dictionary<string, float> _floats = [];
    readonly Dictionary<string, Color> _colors = [];

    /// <summary>0 is grey, 1 as painted.</summary>
    public float Saturation { get; private set; } = 1;

    /// <summary>0 is black, 1 as painted, more is brighter.</summary>
    public float Lightness { get; private set; } = 1;

    /// <summary>Counts the changes, so that who builds something from the values knows when to do it again.</summary>
    public int Version { get; private set; }

    public float GetFloat(string name) => _floats.GetValueOrDefault(name, name is "_Saturation" or "_Lightness" ? 1 : 0);

    public void SetFloat(string name, float value)
    {
        _floats[name] = value;
        if (name == "_Saturation") Saturation = value;
        else if (name == "_Lightness") Lightness = value;
        Version++;
    }

    public Color GetColor(string name) => _colors.GetValueOrDefault(name, Color.White);

    public void SetColor(string name, Color value)
    {
        _colors[name] = value;
        Version++;
    }

    public Material Copy()
    {
        var copy = new Material { Name = Name, Saturation = Saturation, Lightness = Lightness };
        foreach (var (name, value) in _floats) copy._floats[name] = value;
        foreach (var (name, value) in _colors) copy._colors[name] = value;
        return copy;
    }
}
