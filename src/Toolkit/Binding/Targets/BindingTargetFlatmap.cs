using System.Reflection;
using Varnholt.Tools;

namespace Binding;

/// <summary>Finds properties and methods of any object by name. A type is looked through once.</summary>
public static class BindingTargetFlatmap
{
    const BindingFlags AnyField = BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;

    static readonly Dictionary<Type, PropertiesFlatmap> _cache = [];

    public static PropertiesFlatmap GetCachedFlatmap(Type type)
    {
        if (_cache.TryGetValue(type, out var flatmap))
            return flatmap;

        flatmap = new PropertiesFlatmap();
        _cache.Add(type, flatmap);
        foreach (var field in DynamicTypesManager.GetCachedFields(type, AnyField))
        {
            if (typeof(IProperty).IsAssignableFrom(field.FieldType))
                flatmap.Properties[field.Name] = field;
        }
        return flatmap;
    }

    /// <summary>The property that the field of that name holds at this moment.</summary>
    public static IProperty? GetProperty(object? target, string name) =>
        GetPropertyFieldInfo(target, name)?.GetValue(target) as IProperty;

    public static FieldInfo? GetPropertyFieldInfo(object? target, string name) => GetPropertyFieldInfo(target?.GetType(), name);

    public static FieldInfo? GetPropertyFieldInfo(Type? type, string name) =>
        type == null ? null : GetCachedFlatmap(type).Properties.GetValueOrDefault(name);

    /// <summary>The method, bound to the target; what it returns is dropped.</summary>
    public static Action? GetMethod(object? target, string name)
    {
        if (target == null || GetCachedFlatmap(target.GetType()).FindMethod(target.GetType(), name) is not { } method)
            return null;
        if (method.ReturnType == typeof(void))
            return method.CreateDelegate<Action>(method.IsStatic ? null : target);
        return () => method.Invoke(target, BindingFlags.DoNotWrapExceptions, null, null, null);
    }
}
