using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Game.Models;

/// <summary>Writes levels as text; reads them from text, and from objects with the two numbers as older data has them.</summary>
public sealed class LevelIdJsonConverter : JsonConverter<LevelId>
{
    public override LevelId ReadJson(
        JsonReader reader, Type objectType, LevelId existingValue, bool hasExistingValue, JsonSerializer serializer)
    {
        switch (reader.TokenType)
        {
            case JsonToken.String:
                return LevelId.Parse((string?)reader.Value);
            case JsonToken.StartObject:
                var numbers = JObject.Load(reader);
                return new((int?)numbers["Restaurant"] ?? 0, (int?)numbers["Level"] ?? 0);
            default:
                throw new JsonReaderException("LevelIdJsonConverter: Unexpected token type");
        }
    }

    public override void WriteJson(JsonWriter writer, LevelId value, JsonSerializer serializer) => writer.WriteValue(value.ToString());
}
