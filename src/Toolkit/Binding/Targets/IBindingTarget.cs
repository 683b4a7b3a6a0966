using System.Reflection;

namespace Binding;

/// <summary>
/// Answers for properties and methods by name: for its own ones unless it says otherwise. Components ask the targets on
/// their own scene object, then those above.
/// </summary>
public interface IBindingTarget
{
    /// <summary>Tells that the properties may be other objects now and have to be fetched again.</summary>
    event Action? OnForceUpdateProperties;

    /// <summary>A public method that needs no arguments, ready to be called on the object that has it.</summary>
    Action? GetMethod(string name) => BindingTargetFlatmap.GetMethod(this, name);

    IProperty? GetProperty(string name) => BindingTargetFlatmap.GetProperty(this, name);

    /// <summary>Whether the type has such a field, whatever it holds.</summary>
    bool Editor_HasProperty(string name) => Editor_GetPropertiesFlatmap().ContainsKey(name);

    IReadOnlyDictionary<string, FieldInfo> Editor_GetPropertiesFlatmap() =>
        BindingTargetFlatmap.GetCachedFlatmap(GetType()).Properties;
}
