using System.Reflection;

namespace Binding;

/// <summary>
/// What can be bound on objects of one type: its property fields, and the methods that were asked for. Private, static
/// and inherited fields count like any other; of two with one name the one nearer to the root of the family counts.
/// </summary>
public sealed class PropertiesFlatmap
{
    readonly Dictionary<string, MethodInfo?> _methods = [];

    public Dictionary<string, FieldInfo> Properties { get; } = [];

    /// <summary>A public method without parameters: static only if the type itself declares it.</summary>
    internal MethodInfo? FindMethod(Type type, string name)
    {
        if (_methods.TryGetValue(name, out var method))
            return method;
        method = type.GetMethod(name, BindingFlags.Public | BindingFlags.Instance | BindingFlags.Static, Type.EmptyTypes);
        if (method is { IsGenericMethod: true })
            method = null;
        _methods.Add(name, method);
        return method;
    }
}
