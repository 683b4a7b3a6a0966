using Engine;

namespace Binding;

/// <summary>A component whose fields the views on its object and below can bind to.</summary>
public class BaseBindingBehaviourTarget : Behaviour, IBindingTarget
{
    public event Action? OnForceUpdateProperties;

    public void ForceUpdateProperties() => OnForceUpdateProperties?.Invoke();
}
