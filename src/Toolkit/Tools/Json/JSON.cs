using System.Collections;
using System.Globalization;
using System.Reflection;
using Engine;

namespace Varnholt.Tools;

/// <summary>
/// Writes objects as JSON by their fields and properties, and fills objects from it. Made for settings that a
/// person may edit: a broken text changes nothing in the object it was meant for. Any thread may call.
/// </summary>
public static class JSON
{
    public const string ClassNameField = "__class";
    public const string DateTimeFormatString = "yyyy-MM-dd HH:mm:ss.ffff";
    public const string Null = "null";

    const BindingFlags PublicMembers = BindingFlags.Instance | BindingFlags.Public;
    const BindingFlags HiddenMembers = BindingFlags.Instance | BindingFlags.NonPublic;
    const BindingFlags AllMembers = PublicMembers | HiddenMembers;

    // Deeper objects refer to themselves; writing them would never end.
    const int DeepestNesting = 128;

    // Caches that wait for a caller; more than one at a time is rare.
    const int MostIdleCaches = 2;

    static readonly List<IJSONCache> _cachePool = [];
    static readonly Dictionary<Type, object?> _cachedDefaultValues = new(128);
    static readonly Type[] _specialReferencedGenericTypes = [typeof(List<>), typeof(HashSet<>), typeof(Dictionary<,>)];
    static readonly char[] _getTypesSeparator = ['.', '+'];

    /// <summary>Writes the object on one line; nothing gives the empty text.</summary>
    public static string Serialize(object? value)
    {
        if (value == null)
            return "";

        var cache = GetJSONCache();
        try
        {
            var node = GetNodeFromValue(value, cache, depth: 0);
            var text = cache.StringBuilder.Clear();
            node.ToString(text);
            return text.ToString();
        }
        finally
        {
            FreeJSONCache(cache);
        }
    }

    /// <summary>Fills the target from the text. Members that the text lacks keep their value.</summary>
    /// <param name="silent">Whether a member that cannot be converted is skipped, with a warning, instead of failing.</param>
    /// <exception cref="JSONParseException">The text is broken; the target is as it was.</exception>
    public static void Parse(string text, object? target, bool silent = false)
    {
        if (target == null)
            return;

        var cache = GetJSONCache();
        try
        {
            var changes = new List<Change>();
            GetObjectFromNode(JSONNode.Parse(text, cache), target, silent, changes);
            Apply(changes, silent);
        }
        finally
        {
            FreeJSONCache(cache);
        }
    }

    public static IJSONCache GetJSONCache()
    {
        lock (_cachePool)
        {
            var cache = _cachePool.Find(idle => !idle.InUse);
            if (cache == null)
            {
                cache = new JSONCache();
                _cachePool.Add(cache);
            }
            cache.Init();
            return cache;
        }
    }

    /// <summary>Takes a cache back. Its nodes must not be used any more.</summary>
    public static void FreeJSONCache(IJSONCache cache)
    {
        lock (_cachePool)
        {
            cache.Free();
            if (_cachePool.Count <= MostIdleCaches)
                return;
            _cachePool.Sort(static (a, b) => b.PoolSize.CompareTo(a.PoolSize));
            _cachePool.RemoveAt(_cachePool.FindLastIndex(idle => !idle.InUse));
        }
    }

    public static object? GetDefaultValue(Type type)
    {
        if (!type.IsValueType)
            return null;
        lock (_cachedDefaultValues)
        {
            if (_cachedDefaultValues.TryGetValue(type, out var known))
                return known;
            var value = Activator.CreateInstance(type);
            _cachedDefaultValues.Add(type, value);
            return value;
        }
    }

    /// <summary>Whether the type is an array, a list, a set or a dictionary, which are replaced as a whole.</summary>
    public static bool IsSpecialReferencedType(Type type) =>
        type.IsArray || Array.Exists(_specialReferencedGenericTypes, definition => type.IsGenericType(definition));

    static JSONNode GetNodeFromValue(object? value, IJSONCache cache, int depth)
    {
        if (depth > DeepestNesting)
            throw new InvalidOperationException($"{value?.GetType().Name} is nested too deeply for JSON; does it refer to itself?");
        if (value == null || Has<JsonIgnoreAttribute>(value.GetType()))
            return cache.AllocateJSONData(null);
        if (value is Enum)
            return cache.AllocateJSONData(value.ToString());
        if (value is DateTime date)
            return cache.AllocateJSONData(date.ToString(DateTimeFormatString, CultureInfo.InvariantCulture));
        if (value is IConvertible scalar)
            return cache.AllocateJSONData(scalar.ToString(CultureInfo.InvariantCulture));
        if (!IsSpecialReferencedType(value.GetType()))
            return GetNodeFromObject(value, cache, depth);

        if (value is IDictionary dictionary)
        {
            var members = cache.AllocateJSONClass();
            foreach (DictionaryEntry entry in dictionary)
                members.Add(Convert.ToString(entry.Key, CultureInfo.InvariantCulture), GetNodeFromValue(entry.Value, cache, depth + 1));
            return members;
        }
        var items = cache.AllocateJSONArray();
        foreach (var item in (IEnumerable)value)
            items.Add(GetNodeFromValue(item, cache, depth + 1));
        return items;
    }

    static JSONClass GetNodeFromObject(object value, IJSONCache cache, int depth)
    {
        var node = cache.AllocateJSONClass();
        var type = value.GetType();
        foreach (var field in DynamicTypesManager.GetCachedFields(type, AllMembers))
        {
            if (field.IsPrivate ? Has<JsonSerializeAttribute>(field) : !Has<JsonIgnoreAttribute>(field))
                AddMember(field.Name, field.GetValue(value));
        }
        foreach (var property in DynamicTypesManager.GetCachedProperties(type, PublicMembers))
        {
            if (IsFillable(property) && !Has<JsonIgnoreAttribute>(property))
                AddMember(property.Name, property.GetValue(value));
        }
        foreach (var property in DynamicTypesManager.GetCachedProperties(type, HiddenMembers))
        {
            if (IsFillable(property) && Has<JsonSerializeAttribute>(property))
                AddMember(property.Name, property.GetValue(value));
        }
        if (Has<JsonVirtualClassAttribute>(type))
            node.Add(ClassNameField, cache.AllocateJSONData(type.FullName));
        return node;

        void AddMember(string name, object? member)
        {
            if (member != null)
                node.Add(name, GetNodeFromValue(member, cache, depth + 1));
        }
    }

    /// <summary>Collects what the node changes in the target, so that nothing is changed if a part of it is wrong.</summary>
    static void GetObjectFromNode(JSONNode? node, object target, bool silent, List<Change> changes)
    {
        if (node == null || node.IsNullValue)
            return;
        if (node is not JSONClass members)
            throw new FormatException($"Type mismatch - expected a class node but found {node}");

        var type = target.GetType();
        foreach (var field in DynamicTypesManager.GetCachedFields(type, AllMembers))
        {
            if (!members.HasKey(field.Name))
                continue;
            var held = IsFilledInPlace(field.FieldType) ? field.GetValue(target) : null;
            Collect(field, field.FieldType, held);
        }
        foreach (var property in DynamicTypesManager.GetCachedProperties(type, AllMembers))
        {
            if (members.HasKey(property.Name) && IsFillable(property))
                Collect(property, property.PropertyType, held: null);
        }

        void Collect(MemberInfo member, Type memberType, object? held)
        {
            try
            {
                var value = members[member.Name];
                if (held != null)
                    GetObjectFromNode(value, held, silent, changes);
                else
                    changes.Add(new Change(target, member, GetValueFromNode(value, memberType, silent)));
            }
            catch (Exception e) when (silent)
            {
                Prod.LogWarning("[silent] " + e.Message, "JSON");
            }
        }
    }

    static object? GetValueFromNode(JSONNode? node, Type type, bool silent)
    {
        if (node == null || node.IsNullValue)
            return GetDefaultValue(type);

        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type.IsEnum)
            return Enum.Parse(type, node.Value);
        if (type == typeof(DateTime))
            return DateTime.ParseExact(node.Value, DateTimeFormatString, CultureInfo.InvariantCulture);
        if (typeof(IConvertible).IsAssignableFrom(type))
            return GetScalarFromNode(node, type);
        if (IsSpecialReferencedType(type))
            return GetCollectionFromNode(node, type, silent);

        if (node is not JSONClass members)
            throw new FormatException($"Type mismatch - expected a class node but found {node}");
        var made = members.HasKey(ClassNameField) ? FindClass(members[ClassNameField]!.Value, type) : type;
        var result = Activator.CreateInstance(made, nonPublic: true)!;
        var changes = new List<Change>();
        GetObjectFromNode(node, result, silent, changes);
        Apply(changes, silent);
        if (result is IJsonPostDeserializeAsyncCallback callback)
            MainThread.Run(callback.PostDeserialize);
        return result;
    }

    static object GetScalarFromNode(JSONNode node, Type type) => Type.GetTypeCode(type) switch
    {
        TypeCode.String => node.Value,
        TypeCode.Boolean => node.AsBool,
        TypeCode.Int32 => node.AsInt,
        TypeCode.Byte => (byte)node.AsInt,
        TypeCode.Single => node.AsFloat,
        TypeCode.Double => node.AsDouble,
        _ => Convert.ChangeType(node.Value, type, CultureInfo.InvariantCulture),
    };

    static object GetCollectionFromNode(JSONNode node, Type type, bool silent)
    {
        if (type.IsGenericType(typeof(Dictionary<,>), out var dictionaryType))
        {
            if (node is not JSONClass members)
                throw new FormatException($"Type mismatch - expected a class node but found {node}");
            var types = dictionaryType!.GetGenericArguments();
            var dictionary = (IDictionary)Activator.CreateInstance(type)!;
            foreach (var (name, member) in members.Members)
                dictionary.Add(GetKeyFromName(name, types[0], silent), GetValueFromNode(member, types[1], silent));
            return dictionary;
        }

        if (node is not JSONArray items)
            throw new FormatException($"Type mismatch - expected an array node but found {node}");
        if (type.IsArray)
        {
            var elementType = type.GetElementType()!;
            var array = Array.CreateInstance(elementType, items.Count);
            for (int i = 0; i < items.Count; i++)
                array.SetValue(GetValueFromNode(items[i], elementType, silent), i);
            return array;
        }

        if (!type.IsGenericType(typeof(List<>), out var collectionType))
            type.IsGenericType(typeof(HashSet<>), out collectionType);
        var itemType = collectionType!.GetGenericArguments()[0];
        var collection = Activator.CreateInstance(type)!;
        var add = collectionType.GetMethod("Add", [itemType])!;
        foreach (var item in items.Children)
            add.Invoke(collection, [GetValueFromNode(item, itemType, silent)]);
        return collection;
    }

    static object GetKeyFromName(string name, Type type, bool silent)
    {
        var fromString = type.GetMethod("FromString", BindingFlags.Static | BindingFlags.Public, [typeof(string)]);
        return fromString != null ? fromString.Invoke(null, [name])! : GetValueFromNode(new JSONData(name), type, silent)!;
    }

    static Type FindClass(string name, Type expected)
    {
        var candidates = DynamicTypesManager.GetTypes(name[(name.LastIndexOfAny(_getTypesSeparator) + 1)..]);
        Type? found = null;
        foreach (var candidate in candidates)
        {
            if (candidate.FullName == name)
                found = candidate;
        }
        if (found == null)
            throw new FormatException($"Cannot find requested type to deserialize - {name}");
        if (expected.IsAssignableFrom(found))
            return found;
        throw new FormatException(
            $"Type mismatch - field with type {expected.Name} cannot be assigned from incoming type {found.Name}");
    }

    // Texts are replaced like numbers, though they are references.
    static bool IsFilledInPlace(Type type) => !type.IsValueType && type != typeof(string) && !IsSpecialReferencedType(type);

    static bool IsFillable(PropertyInfo property) =>
        property.CanRead && property.CanWrite && DynamicTypesManager.GetCachedPropertyIndexParamsCount(property) == 0;

    static bool Has<T>(MemberInfo member) where T : Attribute => DynamicTypesManager.GetCachedIsDefinedInherit(member, typeof(T));

    static void Apply(List<Change> changes, bool silent)
    {
        foreach (var change in changes)
        {
            try
            {
                change.Apply();
            }
            catch (Exception e) when (silent)
            {
                Prod.LogWarning("[silent] " + e.Message, "JSON");
            }
        }
    }

    readonly record struct Change(object Target, MemberInfo Member, object? Value)
    {
        public void Apply()
        {
            if (Member is FieldInfo field)
                field.SetValue(Target, Value);
            else
                ((PropertyInfo)Member).SetValue(Target, Value, BindingFlags.DoNotWrapExceptions, null, null, null);
        }
    }
}
