using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>Shows a switch in its toggle, and writes back what the player chooses.</summary>
[Requires(typeof(Toggle))]
public class ToggleBoolBinding : BaseBinding<BoolProperty>
{
    public bool ChangePropertyValue = true;

    /// <summary>Whether the toggle is on while the property is off.</summary>
    public bool Invert;

    Toggle _toggle = null!;

    protected override void OnWake()
    {
        _toggle = Get<Toggle>()!;
        _toggle.Changed.Add(OnToggled);
        base.OnWake();
    }

    protected override void OnDestroy()
    {
        _toggle.Changed.Remove(OnToggled);
        base.OnDestroy();
    }

    protected override void OnValueUpdated(bool instant) => _toggle.IsOn = TypedProperty!.Value != Invert;

    void OnToggled(bool isOn)
    {
        if (ChangePropertyValue && TypedProperty is { } property)
            property.Value = isOn != Invert;
    }
}
