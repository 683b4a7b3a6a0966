using System.Reflection;
using Newtonsoft.Json;
using Newtonsoft.Json.Converters;

namespace Varnholt.Tools;

/// <summary>
/// Writes enumerations by name, and reads a name that this version of the game does not know as the value
/// that <see cref="SafeEnumValueAttribute"/> gives, or else the first one.
/// </summary>
public class SafeEnumConverter : StringEnumConverter
{
    public override object? ReadJson(JsonReader reader, Type objectType, object? existingValue, JsonSerializer serializer)
    {
        try
        {
            return base.ReadJson(reader, objectType, existingValue, serializer);
        }
        catch (JsonSerializationException e)
        {
            // What stands here in place of a name may be a whole object.
            reader.Skip();
            var type = Nullable.GetUnderlyingType(objectType) ?? objectType;
            var value = type.GetCustomAttribute<SafeEnumValueAttribute>()?.DefaultValue ?? Enum.GetValues(type).GetValue(0);
            Prod.LogError($"Exception suppressed while deserializing object of type {type.Name}. " +
                $"Default value used: {value}. Original exception: '{e.Message}'");
            return value;
        }
    }
}
