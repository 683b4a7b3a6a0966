using System.Collections.Concurrent;
using System.Reflection;
using Varnholt.Tools.DictionaryExtensions;

namespace Varnholt.Tools;

/// <summary>
/// Answers questions about types at run time, each worked out once. Knows the types of this assembly
/// and of every one that builds on it, including those loaded later. Any thread may ask.
/// </summary>
public static class DynamicTypesManager
{
    /// <summary>A class that implements this can be found through <see cref="GetCachedDerivedTypes{T}"/>.</summary>
    public interface IInheritanceCacheable;

    static readonly object _lockedObject = new();
    static readonly Type[] _emptyTypes = [];

    static readonly ConcurrentQueue<Assembly> _newAssemblies = new();
    static readonly HashSet<string> _cachedAssemblies = [];
    static readonly Dictionary<string, List<Type>> _typesByName = new(64);
    static readonly Dictionary<Type, List<Type>> _typesByBaseType = [];
    static readonly Dictionary<Type, List<Type>> _typesByInterface = new(64);

    static readonly Dictionary<(Type, BindingFlags), FieldInfo[]> _fieldsCache = new(64);
    static readonly Dictionary<(Type, BindingFlags), PropertyInfo[]> _propertiesCache = new(64);
    static readonly Dictionary<(Type, BindingFlags), MethodInfo[]> _methodsCache = new(64);
    static readonly Dictionary<PropertyInfo, int> _propertiyIndexParamsCache = new(64);
    static readonly Dictionary<(MemberInfo, Type), bool> _isDefinedAttrCache = new(256);

    static DynamicTypesManager()
    {
        AppDomain.CurrentDomain.AssemblyLoad += (_, loaded) => _newAssemblies.Enqueue(loaded.LoadedAssembly);
        foreach (var assembly in AppDomain.CurrentDomain.GetAssemblies())
            _newAssemblies.Enqueue(assembly);
    }

    /// <summary>All types that can be created and have this short name.</summary>
    public static IReadOnlyList<Type> GetTypes(string name) => Look(_typesByName, name);

    /// <summary>All types below T that can be created and implement <see cref="IInheritanceCacheable"/>.</summary>
    public static IReadOnlyList<Type> GetCachedDerivedTypes<T>() => Look(_typesByBaseType, typeof(T));

    /// <summary>All types that can be created and implement the interface T.</summary>
    public static IReadOnlyList<Type> GetInterfacedTypes<T>() => Look(_typesByInterface, typeof(T));

    /// <summary>The type's own fields, then those of its bases, private ones included when asked for.</summary>
    public static FieldInfo[] GetCachedFields(Type type, BindingFlags flags) =>
        GetMembers(_fieldsCache, type, flags, static (t, f) => t.GetFields(f));

    /// <summary>The type's own properties, then those of its bases.</summary>
    public static PropertyInfo[] GetCachedProperties(Type type, BindingFlags flags) =>
        GetMembers(_propertiesCache, type, flags, static (t, f) => t.GetProperties(f));

    /// <summary>The type's own methods, then those of its bases.</summary>
    public static MethodInfo[] GetCachedMethods(Type type, BindingFlags flags) =>
        GetMembers(_methodsCache, type, flags, static (t, f) => t.GetMethods(f));

    /// <summary>Whether the member or what it overrides carries the attribute.</summary>
    public static bool GetCachedIsDefinedInherit(MemberInfo member, Type attributeType)
    {
        lock (_lockedObject)
        {
            if (!_isDefinedAttrCache.TryGetValue((member, attributeType), out var defined))
            {
                defined = Attribute.IsDefined(member, attributeType, inherit: true);
                _isDefinedAttrCache.Add((member, attributeType), defined);
            }
            return defined;
        }
    }

    public static int GetCachedPropertyIndexParamsCount(PropertyInfo property)
    {
        lock (_lockedObject)
        {
            if (!_propertiyIndexParamsCache.TryGetValue(property, out var count))
            {
                count = property.GetIndexParameters().Length;
                _propertiyIndexParamsCache.Add(property, count);
            }
            return count;
        }
    }

    /// <summary>Adds the types of an assembly; each assembly counts once.</summary>
    public static void CacheAssemblyTypes(Assembly assembly)
    {
        lock (_lockedObject)
        {
            if (!_cachedAssemblies.Add(assembly.FullName ?? assembly.ToString()))
                return;

            foreach (var type in LoadableTypes(assembly))
            {
                if (type.IsAbstract)
                    continue;

                Add(_typesByName, type.Name, type);
                foreach (var contract in type.GetInterfaces())
                    Add(_typesByInterface, contract, type);

                if (typeof(IInheritanceCacheable).IsAssignableFrom(type))
                    AddUnderBases(type);
            }
        }
    }

    /// <summary>Joins two numbers to one key: left in the high half, right in the low half.</summary>
    public static long MakeLong(int left, int right) => (long)left << 32 | (uint)right;

    static IReadOnlyList<Type> Look<TKey>(Dictionary<TKey, List<Type>> types, TKey key) where TKey : notnull
    {
        lock (_lockedObject)
        {
            ScanNewAssemblies();
            return types.TryGetValue(key, out var found) ? found : _emptyTypes;
        }
    }

    static void ScanNewAssemblies()
    {
        while (_newAssemblies.TryDequeue(out var assembly))
        {
            if (!assembly.IsDynamic && BuildsOnThis(assembly))
                CacheAssemblyTypes(assembly);
        }
    }

    static bool BuildsOnThis(Assembly assembly)
    {
        var own = typeof(DynamicTypesManager).Assembly;
        return assembly == own
            || Array.Exists(assembly.GetReferencedAssemblies(), reference => reference.FullName == own.FullName);
    }

    internal static IEnumerable<Type> LoadableTypes(Assembly assembly)
    {
        try
        {
            return assembly.GetTypes();
        }
        catch (ReflectionTypeLoadException e)
        {
            return Array.FindAll(e.Types, type => type != null)!;
        }
    }

    static void AddUnderBases(Type type)
    {
        for (var parent = type.BaseType; parent != null && parent != typeof(object); parent = parent.BaseType)
        {
            if (!parent.IsGenericType)
                Add(_typesByBaseType, parent, type);
        }
    }

    static void Add<TKey>(Dictionary<TKey, List<Type>> types, TKey key, Type type) where TKey : notnull =>
        types.GetOrCreateDefault(key).Add(type);

    static TMember[] GetMembers<TMember>(Dictionary<(Type, BindingFlags), TMember[]> cache, Type type, BindingFlags flags,
        Func<Type, BindingFlags, TMember[]> list) where TMember : MemberInfo
    {
        lock (_lockedObject)
        {
            if (cache.TryGetValue((type, flags), out var members))
                return members;

            // A base lists its public members again, as members of the base; they are the same ones.
            var seen = new HashSet<(Type?, int)>(32);
            var all = new List<TMember>(32);
            Append(list(type, flags));
            if (type.BaseType is { } parent && !IsRoot(parent))
                Append(GetMembers(cache, parent, flags, list));

            members = [.. all];
            cache.Add((type, flags), members);
            return members;

            void Append(TMember[] more)
            {
                foreach (var member in more)
                {
                    if (seen.Add((member.DeclaringType, member.MetadataToken)))
                        all.Add(member);
                }
            }
        }
    }

    static bool IsRoot(Type type) =>
        type == typeof(object) || type == typeof(Engine.EngineObject) || type == typeof(Engine.Behaviour);
}
