using Engine;
using Varnholt.Tools;

namespace Binding;

/// <summary>A component whose fields the views on its object and below can bind to.</summary>
public class BaseBindingBehaviourTarget : Behaviour, IBindingTarget
{
    Listeners<Action> _forceUpdates;

    public event Action? OnForceUpdateProperties
    {
        add => _forceUpdates.Add(value);
        remove => _forceUpdates.Remove(value);
    }

    public void ForceUpdateProperties() => _forceUpdates.Invoke();
}
