namespace Varnholt.Tools;

/// <summary>Answers what a type derives from.</summary>
public static class TypeExtenstions
{
    /// <summary>Whether the target stands on the chain from the type itself up to, but without, the end.</summary>
    public static bool InheritedFromType(this Type type, Type target, Type? end = null)
    {
        if (type.BaseType == null)
            return false;

        end ??= typeof(object);
        for (var current = type; current != null && current != end; current = current.BaseType)
        {
            if (current == target)
                return true;
        }
        return false;
    }

    /// <summary>
    /// Whether the type derives from the target, as <see cref="InheritedFromType"/> says, or from a type that implements it.
    /// </summary>
    public static bool InheritedOrInterfacedFromType(this Type type, Type target, Type? end = null)
    {
        if (!target.IsInterface)
            return type.InheritedFromType(target, end);
        if (type.BaseType == null)
            return false;

        end ??= typeof(object);
        for (var current = type; current != null && current != end; current = current.BaseType)
        {
            if (Array.Exists(current.GetInterfaces(), candidate => InterfaceStrongComparator(candidate, target)))
                return true;
        }
        return false;
    }

    public static bool InterfaceStrongComparator(Type candidate, object? criterion) => candidate.Equals(criterion as Type);

    public static bool IsGenericType(this Type? type, Type genericType) => type.IsGenericType(genericType, out _);

    /// <summary>Whether the type is, derives from or implements a construction of an open generic definition.</summary>
    public static bool IsGenericType(this Type? type, Type genericType, out Type? concreteType)
    {
        ArgumentNullException.ThrowIfNull(genericType);
        if (!genericType.IsGenericTypeDefinition)
            throw new ArgumentException("The definition should be a GenericTypeDefinition", nameof(genericType));

        for (var current = type; current != null && current != typeof(object); current = current.BaseType)
        {
            if (IsConstructionOf(current, genericType))
            {
                concreteType = current;
                return true;
            }
            if (!genericType.IsInterface)
                continue;
            concreteType = Array.Find(current.GetInterfaces(), contract => IsConstructionOf(contract, genericType));
            if (concreteType != null)
                return true;
        }
        concreteType = null;
        return false;
    }

    /// <summary>The type's name; a generic type adds its first argument, as in List`1&lt;Int32&gt;.</summary>
    public static string GetShortName(this Type type) =>
        type.IsGenericType ? $"{type.Name}<{type.GetGenericArguments()[0].Name}>" : type.Name;

    static bool IsConstructionOf(Type type, Type definition) =>
        type == definition || type.IsGenericType && type.GetGenericTypeDefinition() == definition;
}
