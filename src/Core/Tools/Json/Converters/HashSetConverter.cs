using Newtonsoft.Json;

namespace Varnholt.Tools;

/// <summary>Sets as arrays. Reading replaces a set instead of adding to what it held before.</summary>
public class HashSetConverter : JsonConverter
{
    public override bool CanWrite => false;

    public override bool CanConvert(Type objectType) =>
        objectType.IsGenericType && objectType.GetGenericTypeDefinition() == typeof(HashSet<>);

    public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer) => throw new NotSupportedException();

    public override object? ReadJson(JsonReader reader, Type objectType, object? existingValue, JsonSerializer serializer)
    {
        var items = serializer.Deserialize(reader, objectType.GetGenericArguments()[0].MakeArrayType());
        return items == null ? null : Activator.CreateInstance(objectType, items);
    }
}
