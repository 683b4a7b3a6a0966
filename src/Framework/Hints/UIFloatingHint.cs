using Binding;
using Varnholt.Tools;

namespace SVCore;

/// <summary>A hint with properties for the bindings inside it. Hints without properties, such as arrows, are of this very class.</summary>
public class UIFloatingHint : FloatingHint, IBindingTarget
{
    Listeners<Action> _forceUpdates;

    public event Action? OnForceUpdateProperties
    {
        add => _forceUpdates.Add(value);
        remove => _forceUpdates.Remove(value);
    }

    public void ForceUpdateProperties() => _forceUpdates.Invoke();
}
