using System.Reflection;
using Engine;

namespace SVCore;

/// <summary>
/// Fills the fields that are marked with <see cref="InjectMark"/>: those of a component before it wakes, those of a model before it
/// starts, and those of a state each time before it begins. Only things that live as long as the game can be asked for.
/// </summary>
public static class Needs
{
    static readonly Dictionary<Type, FieldInfo[]> _fields = [];
    static readonly List<Func<Type, object?>> _sources = [FindModel];

    /// <summary>Adds a function that finds further things by their types, and answers null for all others.</summary>
    public static void AddSource(Func<Type, object?> source)
    {
        if (!_sources.Contains(source))
            _sources.Add(source);
    }

    /// <summary>Begins to fill components. Call this before the first one wakes.</summary>
    public static void Install() => Component.Waking = static component =>
    {
        // States wake with the scene, when there is nothing yet that they could need.
        if (component is not BaseState)
            Fill(component);
    };

    public static void Fill(object target)
    {
        foreach (var field in FieldsOf(target.GetType()))
        {
            var found = FindContext(field.FieldType, target) ?? Find(field.FieldType)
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

    /// <summary>
    /// Finds shared data, which stays loaded from now on. What a state needs is switched off when the state begins, unless its
    /// <see cref="BaseState.OnPreload"/> names it, too; what anything else needs stays switched on.
    /// </summary>
    static BaseContext? FindContext(Type type, object asker)
    {
        if (!typeof(BaseDataContext).IsAssignableFrom(type))
            return null;
        var contexts = CoreHub.ContextManager;
        return asker is BaseState ? contexts.Keep(type) : contexts.Preload(type, ContextFlags.KeepAlive);
    }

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
