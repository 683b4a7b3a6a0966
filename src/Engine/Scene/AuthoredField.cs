using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>A field that content can write, under the name that content uses: no leading underscore, any case.</summary>
public sealed class AuthoredField
{
    static readonly ConcurrentDictionary<Type, AuthoredField[]> _byType = new();

    readonly FieldInfo _field;

    AuthoredField(FieldInfo field, string name, AuthoredAttribute? mark)
    {
        (_field, Name, Formerly, HasEveryKey) = (field, name, mark?.Formerly ?? [], mark?.HasEveryKey ?? false);
        IsPlain = IsPlainValue(field.FieldType);
    }

    public string Name { get; }
    public string[] Formerly { get; }
    public bool HasEveryKey { get; }
    public Type Type => _field.FieldType;

    /// <summary>Whether the value can be copied as it is: it neither owns nor points to anything of the scene.</summary>
    public bool IsPlain { get; }

    /// <summary>Whether the field is a reference that its owner cannot do without: the type allows no null.</summary>
    public bool IsNeeded => typeof(EngineObject).IsAssignableFrom(Type)
        && new NullabilityInfoContext().Create(_field).WriteState == NullabilityState.NotNull;

    public object? Get(object owner) => _field.GetValue(owner);

    public void Set(object owner, object? value) => _field.SetValue(owner, value);

    public bool Is(string name) => Name.Equals(name, StringComparison.OrdinalIgnoreCase)
        || Array.Exists(Formerly, f => f.Equals(name, StringComparison.OrdinalIgnoreCase));

    /// <summary>All fields of a type that content can write; the type's own before those of its bases.</summary>
    public static AuthoredField[] Of(Type type) => _byType.GetOrAdd(type, Collect);

    public static AuthoredField? Find(Type type, string name) => Array.Find(Of(type), f => f.Is(name));

    /// <summary>
    /// Whether content can write the type: values, texts, engine objects, records marked as authored, and lists or arrays of them.
    /// </summary>
    public static bool IsAuthorable(Type type)
    {
        if (type.IsArray)
            return IsAuthorable(type.GetElementType()!);
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>))
            return IsAuthorable(type.GenericTypeArguments[0]);
        if (type.IsPrimitive || type.IsEnum || type == typeof(string) || type == typeof(decimal))
            return true;
        if (Nullable.GetUnderlyingType(type) is { } inner)
            return IsAuthorable(inner);
        if (typeof(Delegate).IsAssignableFrom(type))
            return false;
        if (type.IsInterface)
            return false;
        return type.IsValueType || typeof(EngineObject).IsAssignableFrom(type) || type.IsDefined(typeof(AuthoredAttribute), true);
    }

    static AuthoredField[] Collect(Type type)
    {
        var fields = new List<AuthoredField>();
        const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        for (var t = type; t != null && t != typeof(object) && t != typeof(EngineObject); t = t.BaseType)
        {
            foreach (var field in t.GetFields(own))
            {
                var mark = field.GetCustomAttribute<AuthoredAttribute>();
                var visible = field.IsPublic && !field.IsInitOnly && !field.IsDefined(typeof(NotAuthoredAttribute));
                if (mark == null && (!visible || !IsAuthorable(field.FieldType)))
                    continue;
                var name = NameOf(field);
                if (fields.Exists(f => f.Is(name)))
                    continue;
                fields.Add(new AuthoredField(field, name, mark));
            }
        }
        return [.. fields];
    }

    static string NameOf(FieldInfo field)
    {
        var name = field.Name;
        if (name.StartsWith('<'))
            return name[1..name.IndexOf('>')];   // the field behind an automatic property
        if (name.StartsWith("m_"))
            name = name[2..];
        return name.TrimStart('_');
    }

    static bool IsPlainValue(Type type)
    {
        if (type == typeof(string) || type.IsPrimitive || type.IsEnum)
            return true;
        if (typeof(Asset).IsAssignableFrom(type))
            return true;
        return type.IsValueType && !HoldsReferences(type);
    }

    static bool HoldsReferences(Type type)
    {
        foreach (var field in type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic))
            if (!IsPlainValue(field.FieldType))
                return true;
        return false;
    }

    /// <summary>
    /// Copies every authored field from one object to another of the same type. Lists and records are copied,
    /// not shared; references to scene objects and components go through <paramref name="remap"/>.
    /// </summary>
    internal static void CopyAll(object from, object to, Func<EngineObject, EngineObject> remap)
    {
        ContentCheck.RememberCopy(from, to);
        (from as IAuthoredHooks)?.BeforeCopy();
        foreach (var field in Of(from.GetType()))
            field.Set(to, field.IsPlain ? field.Get(from) : CopyValue(field.Get(from), remap));
        (to as IAuthoredHooks)?.AfterFill();
    }

    static object? CopyValue(object? value, Func<EngineObject, EngineObject> remap)
    {
        switch (value)
        {
            case null or string or Asset:
                return value;
            case EngineObject o:
                return remap(o);
            case Array array:
                var copy = Array.CreateInstance(array.GetType().GetElementType()!, array.Length);
                for (var i = 0; i < array.Length; i++)
                    copy.SetValue(CopyValue(array.GetValue(i), remap), i);
                return copy;
            case IList list when value.GetType().IsGenericType && value.GetType().GetGenericTypeDefinition() == typeof(List<>):
                var items = (IList)Activator.CreateInstance(value.GetType())!;
                foreach (var item in list)
                    items.Add(CopyValue(item, remap));
                return items;
        }
        var type = value.GetType();
        if (IsPlainValue(type))
            return value;
        var record = type.IsValueType ? RuntimeHelpers.GetUninitializedObject(type) : Activator.CreateInstance(type, true)!;
        CopyAll(value, record, remap);
        return record;
    }
}
