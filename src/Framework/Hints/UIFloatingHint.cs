using Binding;

namespace SVCore;

/// <summary>A hint whose fields the views inside it bind to. Those without any, such as arrows, are of this very class.</summary>
public class UIFloatingHint : FloatingHint, IBindingTarget
{
    public event Action? OnForceUpdateProperties;

    public void ForceUpdateProperties() => OnForceUpdateProperties?.Invoke();
}
