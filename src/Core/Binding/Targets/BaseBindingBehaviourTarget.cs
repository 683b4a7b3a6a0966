using System.Reflection;
using Engine;

namespace Binding;

/// <summary>A component whose fields the views on its object and below can bind to.</summary>
public class BaseBindingBehaviourTarget : Behaviour, IBindingTarget
{
    public event Action? OnForceUpdateProperties;

    public void ForceUpdateProperties() => OnForceUpdateProperties?.Invoke();

    Action? IBindingTarget.GetMethod(string name) => BindingTargetFlatmap.GetMethod(this, name);

    IProperty? IBindingTarget.GetProperty(string name) => BindingTargetFlatmap.GetProperty(this, name);

    bool IBindingTarget.Editor_HasProperty(string name) => BindingTargetFlatmap.GetPropertyFieldInfo(this, name) != null;

    IReadOnlyDictionary<string, FieldInfo> IBindingTarget.Editor_GetPropertiesFlatmap() =>
        BindingTargetFlatmap.GetCachedFlatmap(GetType()).Properties;
}
