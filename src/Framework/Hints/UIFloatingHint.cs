using System.Reflection;
using Binding;

namespace SVCore;

/// <summary>A hint whose fields the views inside it bind to.</summary>
public abstract class UIFloatingHint : FloatingHint, IBindingTarget
{
    public event Action? OnForceUpdateProperties;

    public void ForceUpdateProperties() => OnForceUpdateProperties?.Invoke();

    Action? IBindingTarget.GetMethod(string name) => BindingTargetFlatmap.GetMethod(this, name);

    IProperty? IBindingTarget.GetProperty(string name) => BindingTargetFlatmap.GetProperty(this, name);

    bool IBindingTarget.Editor_HasProperty(string name) => BindingTargetFlatmap.GetPropertyFieldInfo(this, name) != null;

    IReadOnlyDictionary<string, FieldInfo> IBindingTarget.Editor_GetPropertiesFlatmap() =>
        BindingTargetFlatmap.GetCachedFlatmap(GetType()).Properties;
}
