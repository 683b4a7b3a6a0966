using System.Globalization;
using Newtonsoft.Json;
using Newtonsoft.Json.Converters;

namespace Varnholt.Tools;

/// <summary>Writes enumerations as numbers. Reads names too; an unknown one counts 0.</summary>
public class IntEnumConverter : StringEnumConverter
{
    public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer)
    {
        if (value == null)
            base.WriteJson(writer, value, serializer);
        else
            writer.WriteValue(Convert.ChangeType(value, Enum.GetUnderlyingType(value.GetType()), CultureInfo.InvariantCulture));
    }

    public override object? ReadJson(JsonReader reader, Type objectType, object? existingValue, JsonSerializer serializer)
    {
        var optional = Nullable.GetUnderlyingType(objectType);
        var type = optional ?? objectType;
        if (reader.TokenType == JsonToken.Null)
            return optional != null ? null : Enum.ToObject(type, 0);

        try
        {
            if (reader.TokenType == JsonToken.String)
                return Enum.TryParse(type, (string?)reader.Value, ignoreCase: false, out var named) ? named : Enum.ToObject(type, 0);
            if (reader.TokenType == JsonToken.Integer)
            {
                if (!AllowIntegerValues)
                    throw new JsonSerializationException($"Integer value {reader.Value} is not allowed.");
                return Enum.ToObject(type, reader.Value!);
            }
        }
        catch (Exception e)
        {
            throw new JsonSerializationException($"Error converting value {reader.Value} to type '{objectType}'.", e);
        }
        throw new JsonSerializationException($"Unexpected token {reader.TokenType} when parsing enum.");
    }
}
