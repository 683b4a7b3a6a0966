using System.Reflection;

namespace Binding;

/// <summary>
/// Answers for properties and methods by name. Components ask the targets on their own scene object, then those above.
/// </summary>
public interface IBindingTarget
{
    /// <summary>The properties may be other objects now: fetch them again.</summary>
    event Action? OnForceUpdateProperties;

    /// <summary>A public method that needs no arguments, ready to be called on the object that has it.</summary>
    Action? GetMethod(string name);

    IProperty? GetProperty(string name);

    /// <summary>Whether the type has such a field, whatever it holds.</summary>
    bool Editor_HasProperty(string name);

    IReadOnlyDictionary<string, FieldInfo> Editor_GetPropertiesFlatmap();
}
