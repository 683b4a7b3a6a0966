namespace Engine;

/// <summary>
/// Holds values by name that change how graphics look. Many can share one; who wants to differ takes a copy.
/// Every graphic knows "_Saturation" and "_Lightness"; an image with "_Color1" to "_Color4" is painted
/// in these colours from top to bottom.
/// </summary>
public sealed class Material : Asset
{
    static readonly List<string> _names = ["_Saturation", "_Lightness", "_Color1", "_Color2", "_Color3", "_Color4"];
    const int SaturationId = 0, LightnessId = 1, FirstColorId = 2;

    [Authored] float _saturation = 1, _lightness = 1;
    [Authored] List<Color> _gradient = [];
    readonly Dictionary<int, float> _values = [];

    /// <summary>The number of a value, which is quicker to use than its name.</summary>
    public static int IdOf(string name)
    {
        var id = _names.IndexOf(name);
        if (id >= 0)
            return id;
        _names.Add(name);
        return _names.Count - 1;
    }

    /// <summary>How colourful the graphics are: 0 is grey, 1 as painted.</summary>
    public float Saturation { get => _saturation; set => _saturation = value; }

    /// <summary>How bright the graphics are: 0 is black, 1 as painted, 2 white.</summary>
    public float Lightness { get => _lightness; set => _lightness = value; }

    /// <summary>Colours from top to bottom, at even distances; empty for a plain image.</summary>
    public IReadOnlyList<Color> Gradient => _gradient;

    public float GetFloat(string name) => GetFloat(IdOf(name));

    public float GetFloat(int id) => id switch
    {
        SaturationId => _saturation,
        LightnessId => _lightness,
        _ => _values.GetValueOrDefault(id),
    };

    public void SetFloat(string name, float value) => SetFloat(IdOf(name), value);

    /// <summary>Sets a value. Values that no graphic knows are kept and change nothing.</summary>
    public void SetFloat(int id, float value)
    {
        if (id == SaturationId)
            _saturation = value;
        else if (id == LightnessId)
            _lightness = value;
        else
            _values[id] = value;
    }

    public Color GetColor(string name) => GetColor(IdOf(name));

    public Color GetColor(int id)
    {
        var i = id - FirstColorId;
        return i >= 0 && i < _gradient.Count ? _gradient[i] : Color.White;
    }

    public void SetColor(string name, Color value) => SetColor(IdOf(name), value);

    public void SetColor(int id, Color value)
    {
        var i = id - FirstColorId;
        if (i is < 0 or > 3)
            return;
        while (_gradient.Count <= i)
            _gradient.Add(value);
        _gradient[i] = value;
    }

    public Material Copy()
    {
        var copy = new Material { Name = Name, _saturation = _saturation, _lightness = _lightness, _gradient = [.. _gradient] };
        foreach (var (id, value) in _values)
            copy._values[id] = value;
        return copy;
    }
}
