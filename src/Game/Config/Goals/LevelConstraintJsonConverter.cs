using Newtonsoft.Json;

namespace Game.Config;

/// <summary>Writes the rules of a level as their numbers.</summary>
public sealed class LevelConstraintJsonConverter : JsonConverter<LevelConstraintConfig>
{
    public override LevelConstraintConfig ReadJson(JsonReader reader, Type objectType, LevelConstraintConfig? existingValue,
        bool hasExistingValue, JsonSerializer serializer)
    {
        if (reader.TokenType != JsonToken.StartArray)
            throw new JsonReaderException("LevelConstraintConfig: Unexpected token type");
        return new(Array.ConvertAll(serializer.Deserialize<int[]>(reader)!, static number => (LevelConstraintConfig.Constraints)number));
    }

    public override void WriteJson(JsonWriter writer, LevelConstraintConfig? value, JsonSerializer serializer) =>
        serializer.Serialize(writer, value == null ? null : Array.ConvertAll(value.List, static constraint => (int)constraint));
}
