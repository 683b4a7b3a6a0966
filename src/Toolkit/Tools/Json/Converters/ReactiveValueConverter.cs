using System.Linq;
using Engine;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Varnholt.Tools;

/// <summary>Stores a reactive value as the plain one. An object of "Value" and "HasValue", the older form, is read too.</summary>
sealed class ReactiveValueConverter<T> : JsonConverter<ReactiveValue<T>>
{
    public override void WriteJson(JsonWriter writer, ReactiveValue<T>? value, JsonSerializer serializer) =>
        serializer.Serialize(writer, value == null ? null : value.Value, typeof(T));

    public override ReactiveValue<T> ReadJson(
        JsonReader reader, Type objectType, ReactiveValue<T>? existingValue, bool hasExistingValue, JsonSerializer serializer)
    {
        var value = Read(reader, serializer)!;
        if (existingValue == null)
            return new(value);
        existingValue.Value = value;
        return existingValue;
    }

    static T? Read(JsonReader reader, JsonSerializer serializer)
    {
        if (reader.TokenType == JsonToken.Null)
            return default;
        if (reader.TokenType != JsonToken.StartObject)
            return serializer.Deserialize<T>(reader);
        var stored = JObject.Load(reader);
        bool isOlderForm = stored.Properties().Take(2).Select(static member => member.Name).SequenceEqual(["Value", "HasValue"]);
        return (isOlderForm ? stored["Value"]! : stored).ToObject<T>(serializer);
    }
}
