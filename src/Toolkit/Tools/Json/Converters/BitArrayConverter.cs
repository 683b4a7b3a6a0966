using System.Collections;
using Newtonsoft.Json;

namespace Varnholt.Tools;

/// <summary>Stores a set of bits as a text with a 1 or a 0 for each.</summary>
public class BitArrayConverter : JsonConverter<BitArray>
{
    public override void WriteJson(JsonWriter writer, BitArray? value, JsonSerializer serializer)
    {
        if (value == null)
            writer.WriteNull();
        else
            writer.WriteValue(string.Create(value.Length, value, static (text, bits) =>
            {
                for (int i = 0; i < text.Length; i++)
                    text[i] = bits[i] ? '1' : '0';
            }));
    }

    public override BitArray? ReadJson(
        JsonReader reader, Type objectType, BitArray? existingValue, bool hasExistingValue, JsonSerializer serializer)
    {
        if (reader.TokenType == JsonToken.Null)
            return null;
        if (reader.TokenType != JsonToken.String)
            throw new JsonSerializationException($"Unexpected token {reader.TokenType} when parsing bits.");

        var text = (string)reader.Value!;
        var bits = new BitArray(text.Length);
        for (int i = 0; i < text.Length; i++)
        {
            if (text[i] is not ('0' or '1'))
                throw new JsonSerializationException($"Unexpected character '{text[i]}' when parsing bits.");
            bits[i] = text[i] == '1';
        }
        return bits;
    }
}
