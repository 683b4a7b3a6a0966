using Binding;

namespace SVCore;

/// <summary>A hint whose fields the views inside it bind to.</summary>
public abstract class UIFloatingHint : FloatingHint, IBindingTarget
{
    public event Action? OnForceUpdateProperties;

    public void ForceUpdateProperties() => OnForceUpdateProperties?.Invoke();
}
