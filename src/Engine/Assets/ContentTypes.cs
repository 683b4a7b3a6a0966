using System.Linq;
using System.Reflection;

namespace Engine;

/// <summary>
/// Finds components, assets and records by the names that content uses for them: "PriceView", or "Shop.PriceView" where
/// several namespaces have one.
/// </summary>
public static class ContentTypes
{
    static readonly Dictionary<string, List<Type>> _byName = new(StringComparer.OrdinalIgnoreCase);
    static readonly HashSet<Assembly> _known = [];

    /// <summary>Makes the types of an assembly known. Those of the program and all it refers to are found by themselves.</summary>
    public static void Include(Assembly assembly)
    {
        if (!_known.Add(assembly))
            return;
        foreach (var type in assembly.GetTypes())
        {
            if (type.IsAbstract || type.IsGenericTypeDefinition)
                continue;
            if (!typeof(EngineObject).IsAssignableFrom(type) && !type.IsDefined(typeof(AuthoredAttribute), false))
                continue;
            if (!_byName.TryGetValue(type.Name, out var namesakes))
                _byName[type.Name] = namesakes = [];
            namesakes.Add(type);
        }
    }

    /// <summary>
    /// The type of a kind that has this name; none when there is no such type, or several. <see cref="Hint"/> says which.
    /// </summary>
    public static Type? Find(string name, Type kind)
    {
        if (!_byName.ContainsKey(ShortName(name)))
            IncludeLoaded();
        Type? found = null;
        foreach (var type in Namesakes(name, kind))
        {
            if (found != null)
                return null;
            found = type;
        }
        return found;
    }

    /// <summary>What an author who wrote a name in vain probably meant.</summary>
    public static string Hint(string name, Type kind) =>
        Namesakes(name, kind).ToArray() is { Length: > 1 } several
            ? $"; write {string.Join(" or ", several.Select(t => $"\"{QualifiedName(t)}\""))}"
            : Nearest.Hint(name, Names(kind));

    public static IEnumerable<string> Names(Type kind) => _byName.Where(p => p.Value.Exists(kind.IsAssignableFrom)).Select(p => p.Key);

    /// <summary>The public classes of a kind.</summary>
    public static IEnumerable<Type> All(Type kind) =>
        _byName.Values.SelectMany(static types => types).Where(type => type.IsVisible && kind.IsAssignableFrom(type));

    /// <summary>Components that share a name, a sentence each: whoever reads "PriceView" in content must know which one it is.</summary>
    public static IEnumerable<string> FindClashes()
    {
        foreach (var (name, types) in _byName)
        {
            var components = types.FindAll(typeof(Component).IsAssignableFrom);
            if (components.Count <= 1)
                continue;
            var names = string.Join(", ", components.Select(t => t.FullName));
            yield return $"{components.Count} components are called \"{name}\": {names}; rename all but one";
        }
    }

    static IEnumerable<Type> Namesakes(string name, Type kind) =>
        _byName.GetValueOrDefault(ShortName(name)) is { } types ? types.Where(t => kind.IsAssignableFrom(t) && Has(t, name)) : [];

    static string ShortName(string name) => name[(name.LastIndexOf('.') + 1)..];

    static bool Has(Type type, string name) =>
        name.Length == type.Name.Length || $".{type.FullName!.Replace('+', '.')}".EndsWith("." + name, StringComparison.OrdinalIgnoreCase);

    static string QualifiedName(Type type) =>
        type.DeclaringType is { } outer ? $"{outer.Name}.{type.Name}" : $"{ShortName(type.Namespace ?? "")}.{type.Name}";

    static void IncludeLoaded()
    {
        foreach (var assembly in AppDomain.CurrentDomain.GetAssemblies())
        {
            if (_known.Contains(assembly))
                continue;
            if (UsesEngine(assembly))
                IncludeWithReferences(assembly);
            else
                _known.Add(assembly);   // asking it once is enough
        }
    }

    static bool UsesEngine(Assembly assembly)
    {
        var engine = typeof(ContentTypes).Assembly;
        if (assembly == engine)
            return true;
        if (assembly.IsDynamic || assembly.FullName!.StartsWith("System"))
            return false;
        return assembly.GetReferencedAssemblies().Any(r => r.Name == engine.GetName().Name);
    }

    /// <summary>Loads what an assembly refers to, so that content can name types that no code has touched yet.</summary>
    public static void IncludeWithReferences(Assembly assembly)
    {
        if (!UsesEngine(assembly))
            return;
        Include(assembly);
        foreach (var name in assembly.GetReferencedAssemblies())
        {
            if (name.Name!.StartsWith("System") || name.Name.StartsWith("Microsoft"))
                continue;
            var referenced = Assembly.Load(name);
            if (!_known.Contains(referenced))
                IncludeWithReferences(referenced);
        }
    }
}
