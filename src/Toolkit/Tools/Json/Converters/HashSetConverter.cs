using Newtonsoft.Json;

namespace Varnholt.Tools;

/// <summary>Stores sets as arrays. Reading replaces a set instead of adding to what it held before.</summary>
public class HashSetConverter : JsonConverter
{
    public override bool CanWrite => false;

    public override bool CanConvert(Type objectType) =>
        objectType.IsGenericType && objectType.GetGenericTypeDefinition() == typeof(HashSet<>);

    public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer) => throw new NotSupportedException();

    public override object? ReadJson(JsonReader reader, Type objectType, object? existingValue, JsonSerializer serializer)
    {
        objectType = existingValue?.GetType() ?? objectType;   // the member may be declared as any kind of set
        var items = serializer.Deserialize(reader, objectType.GetGenericArguments()[0].MakeArrayType());
        if (items == null)
            return null;
        if (existingValue == null)
            return Activator.CreateInstance(objectType, items);
        // A set that cannot be exchanged would stay empty.
        objectType.GetMethod(nameof(HashSet<>.Clear))!.Invoke(existingValue, null);
        objectType.GetMethod(nameof(HashSet<>.UnionWith))!.Invoke(existingValue, [items]);
        return existingValue;
    }
}
