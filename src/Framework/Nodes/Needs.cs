using System.Reflection;
using Engine;

namespace SVCore;

/// <summary>
/// Fills the fields that are marked with <see cref="InjectMark"/>: those of a component before it wakes, and those of a model before it
/// starts. Only things that live as long as the game can be asked for.
/// </summary>
public static class Needs
{
    static readonly Dictionary<Type, FieldInfo[]> _fields = [];
    static readonly List<Func<Type, object?>> _sources = [FindModel, FindContext];

    /// <summary>Adds a function that finds further things by their types, and answers null for all others.</summary>
    public static void AddSource(Func<Type, object?> source)
    {
        if (!_sources.Contains(source))
            _sources.Add(source);
    }

    /// <summary>Begins to fill components. Call this before the first one wakes.</summary>
    public static void Install() => Component.Waking = Fill;

    public static void Fill(object target)
    {
        foreach (var field in FieldsOf(target.GetType()))
        {
            var found = Find(field.FieldType)
                ?? throw new InvalidOperationException($"{target.GetType().Name} needs {field.FieldType.Name}, which is not there yet.");
            field.SetValue(target, found);
        }
    }

    static object? Find(Type type)
    {
        foreach (var source in _sources)
            if (source(type) is { } found)
                return found;
        return null;
    }

    static object? FindModel(Type type) => typeof(BaseModel).IsAssignableFrom(type) ? ModelsManager.Instance.Find(type) : null;

    static object? FindContext(Type type) =>
        typeof(BaseDataContext).IsAssignableFrom(type) ? CoreHub.ContextManager.Preload(type, ContextFlags.KeepAlive) : null;

    /// <summary>The marked fields of a type and of its bases, which are looked for only once.</summary>
    static FieldInfo[] FieldsOf(Type type)
    {
        if (type.Assembly == typeof(Component).Assembly || type == typeof(object))
            return [];
        if (_fields.TryGetValue(type, out var known))
            return known;
        const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        var marked = Array.FindAll(type.GetFields(own), static field => field.IsDefined(typeof(InjectMark), inherit: false));
        FieldInfo[] all = [.. marked, .. FieldsOf(type.BaseType!)];
        _fields[type] = all;
        return all;
    }
}
