using System.Linq;
using System.Reflection;
using Newtonsoft.Json;

namespace Varnholt.Tools;

/// <summary>
/// Decides how the game's values look in JSON that the platform's serializer writes: models, configuration
/// and saves. Call <see cref="Initialize"/> once before anything is read or written.
/// </summary>
public static class ConvertersInstaller
{
    static readonly Type[] InternalConverters =
    [
        typeof(BitArrayConverter),
        typeof(BoundsConverter),
        typeof(BoundsIntConverter),
        typeof(Color32Converter),
        typeof(ColorConverter),
        typeof(HashSetConverter),
        typeof(IntEnumConverter),
        typeof(InvariantDateTimeConverter),
        typeof(Matrix4x4Converter),
        typeof(PlaneConverter),
        typeof(QuaternionConverter),
        typeof(RectConverter),
        typeof(RectIntShortConverter),
        typeof(PaddingConverter),
        typeof(Vector2Converter),
        typeof(Vector2IntShortConverter),
        typeof(Vector3Converter),
        typeof(Vector3IntConverter),
        typeof(Vector4Converter),
    ];

    static readonly List<Type> _allTypes = [];

    // The default settings refer to this list itself, so converters added later work at once.
    static readonly List<JsonConverter> _installedConverters = [];

    /// <summary>Writes and reads as the default settings do, but in half the time. For what is saved in the middle of play.</summary>
    public static JsonSerializer Serializer { get; private set; } = JsonSerializer.CreateDefault();

    public static void Initialize() => Install();

    public static void Install()
    {
        _installedConverters.Clear();
        AddTypes(InternalConverters);
        ReInstall();
    }

    /// <summary>Adds the game's own converters; those that are known already stay as they are.</summary>
    public static void InstallProjectCustom(IEnumerable<Type> types)
    {
        AddTypes(types);
        ReInstall();
    }

    public static void ReInstall()
    {
        foreach (var type in _allTypes)
        {
            if (!_installedConverters.Exists(installed => installed.GetType() == type) && CreateConverter(type) is { } converter)
                _installedConverters.Add(converter);
        }
        JsonConvert.DefaultSettings = static () => new JsonSerializerSettings
        {
            Converters = _installedConverters,
            ContractResolver = StoredContracts.Instance,
        };
        Serializer = JsonSerializer.Create(new() { ContractResolver = new StoredContracts([.. _installedConverters]) });
    }

    /// <summary>The converters among the types that can be created, by name.</summary>
    public static IEnumerable<Type> FilterToJsonConvertersAndOrder(IEnumerable<Type> types) => types
        .Where(static type => typeof(JsonConverter).IsAssignableFrom(type) && !type.IsAbstract
            && !type.IsGenericTypeDefinition && type.GetConstructor(Type.EmptyTypes) != null)
        .OrderBy(static type => type.FullName, StringComparer.Ordinal);

    /// <summary>The converters of the whole program but those of this library.</summary>
    public static IEnumerable<Type> FindCustomConverters() => FilterToJsonConvertersAndOrder(AppDomain.CurrentDomain.GetAssemblies()
        .SelectMany(DynamicTypesManager.LoadableTypes)
        .Where(static type => type.Namespace?.StartsWith("Varnholt.Tools", StringComparison.Ordinal) != true));

    public static IEnumerable<Type> FindEngineConverters() => FindConverters(typeof(ConvertersInstaller).Assembly);

    public static IEnumerable<Type> FindSerializerConverters() => FindConverters(typeof(JsonConvert).Assembly);

    static IEnumerable<Type> FindConverters(Assembly assembly) =>
        FilterToJsonConvertersAndOrder(DynamicTypesManager.LoadableTypes(assembly));

    static void AddTypes(IEnumerable<Type> types)
    {
        foreach (var type in types)
        {
            if (!_allTypes.Contains(type))
                _allTypes.Add(type);
        }
    }

    static JsonConverter? CreateConverter(Type type)
    {
        try
        {
            return (JsonConverter?)Activator.CreateInstance(type);
        }
        catch (Exception e)
        {
            Prod.LogError($"Cannot create JsonConverter '{type.FullName}':\n{e}");
            return null;
        }
    }
}
