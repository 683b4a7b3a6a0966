namespace Engine;

/// <summary>Toggles of which one is on, or none where that is allowed.</summary>
public sealed class ToggleGroup : Behaviour
{
    [Authored] bool _allowsNone;
    readonly List<Toggle> _toggles = [];

    public bool AllowsNone { get => _allowsNone; set => _allowsNone = value; }

    public Toggle? Active => _toggles.Find(static t => t.IsOn);

    internal void Add(Toggle toggle)
    {
        if (_toggles.Contains(toggle))
            return;
        _toggles.Add(toggle);
        if (toggle.IsOn)
            SwitchOthersOff(toggle);
    }

    internal void Remove(Toggle toggle) => _toggles.Remove(toggle);

    internal bool MaySwitchOff(Toggle toggle) => _allowsNone || _toggles.Exists(t => t != toggle && t.IsOn);

    internal void SwitchOthersOff(Toggle toggle)
    {
        for (var i = _toggles.Count - 1; i >= 0; i--)
            if (_toggles[i] != toggle)
                _toggles[i].IsOn = false;
    }
}
