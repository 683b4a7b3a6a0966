using Engine;

namespace Binding;

/// <summary>Switches a component on and off.</summary>
public class ComponentEnabledBinding : BoolBinding
{
    public Behaviour? Component;

    protected override void OnValueUpdated(bool instant)
    {
        if (Component.IsAlive())
            Component.Enabled = BoolValue;
    }
}
