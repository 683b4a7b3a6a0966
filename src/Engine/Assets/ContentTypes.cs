using System.Linq;
using System.Reflection;

namespace Engine;

/// <summary>Finds components, assets and records by the names that content uses for them.</summary>
public static class ContentTypes
{
    static readonly Dictionary<string, Type> _byName = new(StringComparer.OrdinalIgnoreCase);
    static readonly HashSet<Assembly> _known = [];

    /// <summary>Makes the types of an assembly known. Those of the program and all it refers to are found by themselves.</summary>
    public static void Include(Assembly assembly)
    {
        if (!_known.Add(assembly)) return;
        foreach (var type in assembly.GetTypes())
        {
            if (type.IsAbstract || type.IsGenericTypeDefinition) continue;
            if (!typeof(EngineObject).IsAssignableFrom(type) && !type.IsDefined(typeof(AuthoredAttribute), false)) continue;
            if (!_byName.TryAdd(type.Name, type)) _byName.TryAdd(type.FullName!, type);
        }
    }

    public static Type? Find(string name, Type kind)
    {
        if (!_byName.ContainsKey(name)) IncludeLoaded();
        return _byName.GetValueOrDefault(name) is { } type && kind.IsAssignableFrom(type) ? type : null;
    }

    public static IEnumerable<string> Names(Type kind) => _byName.Where(p => kind.IsAssignableFrom(p.Value)).Select(p => p.Key);

    static void IncludeLoaded()
    {
        foreach (var assembly in AppDomain.CurrentDomain.GetAssemblies())
        {
            if (_known.Contains(assembly)) continue;
            if (UsesEngine(assembly)) Include(assembly);
            else _known.Add(assembly);   // asking it once is enough
        }
    }

    static bool UsesEngine(Assembly assembly)
    {
        var engine = typeof(ContentTypes).Assembly;
        if (assembly == engine) return true;
        if (assembly.IsDynamic || assembly.FullName!.StartsWith("System")) return false;
        return assembly.GetReferencedAssemblies().Any(r => r.Name == engine.GetName().Name);
    }

    /// <summary>Loads what an assembly refers to, so that content can name types that no code has touched yet.</summary>
    public static void IncludeWithReferences(Assembly assembly)
    {
        if (!UsesEngine(assembly)) return;
        Include(assembly);
        foreach (var name in assembly.GetReferencedAssemblies())
        {
            if (name.Name!.StartsWith("System") || name.Name.StartsWith("Microsoft")) continue;
            var referenced = Assembly.Load(name);
            if (!_known.Contains(referenced)) IncludeWithReferences(referenced);
        }
    }
}
