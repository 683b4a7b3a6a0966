using Newtonsoft.Json;

namespace Game.Config;

/// <summary>Writes the goal of a level as two numbers: what to collect, and how much.</summary>
public sealed class LevelTargetJsonConverter : JsonConverter<LevelTargetConfig>
{
    public override LevelTargetConfig ReadJson(JsonReader reader, Type objectType, LevelTargetConfig? existingValue, bool hasExistingValue,
        JsonSerializer serializer)
    {
        if (reader.TokenType != JsonToken.StartArray)
            throw new JsonReaderException("LevelTargetConfig: Unexpected token type");
        var numbers = serializer.Deserialize<int[]>(reader)!;
        if (numbers.Length != 2)
            throw new JsonReaderException($"LevelTargetConfig: {numbers.Length} numbers instead of a target and its amount");
        return new((LevelTargetConfig.Targets)numbers[0], numbers[1]);
    }

    public override void WriteJson(JsonWriter writer, LevelTargetConfig? value, JsonSerializer serializer) =>
        serializer.Serialize(writer, value == null ? null : new[] { (int)value.Target, value.Value });
}
