using System.Reflection;
using Core.Bindings.Components;
using Varnholt.Tools;

namespace Binding;

/// <summary>Lets the bindings below it find their properties on a view model inside the window's own.</summary>
public class NestedPropertiesBinding : BaseBinding<INestedProperty<NestedPropertiesData>>, IBindingTarget
{
    Listeners<Action> _forceUpdates;

    public virtual event Action? OnForceUpdateProperties
    {
        add => _forceUpdates.Add(value);
        remove => _forceUpdates.Remove(value);
    }

    /// <summary>The type of the view model inside, as far as the window's own fields tell.</summary>
    internal Type? DataType => ElementFields.ElementTypeOf(ElementFields.FindField(this)?.FieldType, typeof(NestedProperties<>));

    NestedPropertiesData? Data => TypedProperty?.GetNestedPropertiesData();

    protected override void OnValueUpdated(bool instant) => _forceUpdates.Invoke();

    public virtual Action? GetMethod(string name) => BindingTargetFlatmap.GetMethod(Data, name);

    public virtual IProperty? GetProperty(string name) => BindingTargetFlatmap.GetProperty(Data, name);

    public virtual bool Editor_HasProperty(string name) => Editor_GetPropertiesFlatmap().ContainsKey(name);

    public virtual IReadOnlyDictionary<string, FieldInfo> Editor_GetPropertiesFlatmap() =>
        DataType is { } type ? BindingTargetFlatmap.GetCachedFlatmap(type).Properties : new Dictionary<string, FieldInfo>();
}
