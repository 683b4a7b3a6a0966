using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Varnholt.Tools;

/// <summary>
/// Stores a value made of a few numbers: as an object when its parts have names, as an array when they have none.
/// A part that the text lacks counts 0.
/// </summary>
abstract class NumbersConverter<T, TNumber>(int count, params string[] names) : JsonConverter
    where T : struct where TNumber : struct, IConvertible
{
    protected abstract void Take(T value, Span<TNumber> parts);

    protected abstract T Make(ReadOnlySpan<TNumber> parts);

    public override bool CanConvert(Type objectType) => objectType == typeof(T) || objectType == typeof(T?);

    public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer)
    {
        if (value == null)
        {
            writer.WriteNull();
            return;
        }

        var parts = new TNumber[count];
        Take((T)value, parts);
        if (names.Length == 0)
            writer.WriteStartArray();
        else
            writer.WriteStartObject();
        for (int i = 0; i < count; i++)
        {
            if (names.Length > 0)
                writer.WritePropertyName(names[i]);
            writer.WriteValue(parts[i]);
        }
        writer.WriteEnd();
    }

    public override object? ReadJson(JsonReader reader, Type objectType, object? existingValue, JsonSerializer serializer)
    {
        if (reader.TokenType == JsonToken.Null)
            return objectType == typeof(T) ? default(T) : null;

        bool isArray = names.Length == 0;
        if (reader.TokenType != (isArray ? JsonToken.StartArray : JsonToken.StartObject))
            throw new JsonSerializationException($"Unexpected token {reader.TokenType} when parsing {typeof(T).Name} at '{reader.Path}'.");

        var token = JToken.Load(reader);
        var parts = new TNumber[count];
        for (int i = 0; i < count; i++)
        {
            var part = !isArray ? token[names[i]] : i < ((JArray)token).Count ? token[i] : null;
            if (part != null)
                parts[i] = part.ToObject<TNumber>();
        }
        return Make(parts);
    }
}
