using System.Reflection;
using Engine;

namespace SVCore;

/// <summary>
/// Gives every component what it needs before it wakes, and every model before it starts: the fields that bear an <see cref="InjectMark"/>.
/// What is asked for lives as long as the game.
/// </summary>
public static class Needs
{
    static readonly Dictionary<Type, FieldInfo[]> _fields = [];
    static readonly List<Func<Type, object?>> _sources = [FindModel, FindContext];

    /// <summary>Something that knows further things by their types, and answers nothing for all others.</summary>
    public static void AddSource(Func<Type, object?> source)
    {
        if (!_sources.Contains(source))
            _sources.Add(source);
    }

    /// <summary>Before the first component wakes.</summary>
    public static void Install() => Component.Waking = Fill;

    public static void Fill(object target)
    {
        foreach (var field in FieldsOf(target.GetType()))
            field.SetValue(target, Find(field.FieldType)
                ?? throw new InvalidOperationException($"{target.GetType().Name} needs {field.FieldType.Name}, which is not there yet."));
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

    /// <summary>The marked fields of a type and of its bases, found once.</summary>
    static FieldInfo[] FieldsOf(Type type)
    {
        if (type.Assembly == typeof(Component).Assembly || type == typeof(object))
            return [];
        if (_fields.TryGetValue(type, out var known))
            return known;
        const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        var marked = Array.FindAll(type.GetFields(own), static field => field.IsDefined(typeof(InjectMark), inherit: false));
        return _fields[type] = [.. marked, .. FieldsOf(type.BaseType!)];
    }
}
