using System.Collections;
using System.Linq;
using System.Reflection;
using Engine;
using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Varnholt.Tools;

/// <summary>
/// Reads stored values into the objects that are in use, so that whoever follows one goes on following it: what was
/// stored takes the place of what a collection or a <see cref="ReactiveValue{T}"/> held.
/// </summary>
/// <param name="converters">The converters to use, looked up once for each type. The platform's own list is gone through for every single
/// value.</param>
sealed class StoredContracts(params IReadOnlyList<JsonConverter> converters) : DefaultContractResolver
{
    public static readonly StoredContracts Instance = new();

    protected override JsonArrayContract CreateArrayContract(Type objectType)
    {
        var contract = base.CreateArrayContract(objectType);
        ClearBeforeReading(contract);
        return contract;
    }

    protected override JsonDictionaryContract CreateDictionaryContract(Type objectType)
    {
        var contract = base.CreateDictionaryContract(objectType);
        ClearBeforeReading(contract);
        return contract;
    }

    /// <summary>Describes a member. A collection that somebody follows stays as it is where nothing was stored.</summary>
    protected override JsonProperty CreateProperty(MemberInfo member, MemberSerialization memberSerialization)
    {
        var property = base.CreateProperty(member, memberSerialization);
        if (member is FieldInfo { IsInitOnly: true } field && !IsA(field.FieldType, typeof(ReactiveValue<>)))
            property.NullValueHandling = NullValueHandling.Ignore;
        return property;
    }

    protected override JsonConverter? ResolveContractConverter(Type objectType) => IsA(objectType, typeof(ReactiveValue<>))
        ? (JsonConverter?)Activator.CreateInstance(typeof(ReactiveValueConverter<>).MakeGenericType(objectType.GetGenericArguments()))
        : base.ResolveContractConverter(objectType) ?? converters.FirstOrDefault(converter => converter.CanConvert(objectType));

    /// <summary>Empties a collection before it is read: the reader by itself adds to what is there.</summary>
    static void ClearBeforeReading(JsonContainerContract contract)
    {
        var collection = contract.CreatedType.GetInterfaces().FirstOrDefault(static type => IsA(type, typeof(ICollection<>)));
        if (collection?.GetMethod(nameof(ICollection<>.Clear)) is { } clear)
            contract.OnDeserializingCallbacks.Add((items, _) => clear.Invoke(items, null));
        else if (typeof(IList).IsAssignableFrom(contract.CreatedType))
            contract.OnDeserializingCallbacks.Add(static (items, _) => ((IList)items).Clear());
    }

    static bool IsA(Type type, Type definition) => type.IsGenericType && type.GetGenericTypeDefinition() == definition;
}
