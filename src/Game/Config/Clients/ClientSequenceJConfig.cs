using Engine;
using Newtonsoft.Json;

namespace Game.Config;

/// <summary>The guests of a level as the configuration has them. What it leaves open is drawn when the level begins.</summary>
[JsonConverter(typeof(ClientSequenceJsonConverter))]
public sealed partial class ClientSequenceJConfig : ClientSequenceJConfig.IWriteAccess
{
    /// <summary>Seconds from one member of a group to the next.</summary>
    public const float GroupSpawnPeriod = 0.5f;

    ClientSequenceElement[] _sequence = [];

    /// <summary>Writes the sequence while a configuration is converted. The game itself only reads it.</summary>
    public interface IWriteAccess
    {
        ClientSequenceElement[] Data { get; set; }
    }

    public ClientSequenceJConfig() { }

    public ClientSequenceJConfig(ClientSequenceElement[] sequence) => _sequence = sequence;

    public IReadOnlyList<ClientSequenceElement> Data => _sequence;

    ClientSequenceElement[] IWriteAccess.Data { get => _sequence; set => _sequence = value; }

    /// <summary>A guest of a level. Chances are in percent.</summary>
    /// <param name="TraitId">What the guest is like; null when the configuration names a trait that does not exist.</param>
    /// <param name="TimeToArrive">The earliest and the latest arrival, in whole seconds after the beginning of the level.</param>
    /// <param name="GroupWithPrevious">The guest comes together with the one before him.</param>
    public sealed record ClientSequenceElement(string? TraitId, Vector2Int TimeToArrive, bool GroupWithPrevious,
        int PreDishChance, int VendingChance, int PhotoChance, int ToiletChance, int HeaterChance, int BuffetChance);
}

/// <summary>Writes a sequence as an array for each guest: trait, earliest and latest arrival, grouped, and the six chances.</summary>
sealed class ClientSequenceJsonConverter : JsonConverter<ClientSequenceJConfig>
{
    public override ClientSequenceJConfig ReadJson(
        JsonReader reader, Type objectType, ClientSequenceJConfig? existingValue, bool hasExistingValue, JsonSerializer serializer)
    {
        if (reader.TokenType == JsonToken.Null)
            return new();   // one level without guests is no reason to refuse all others
        Expect(reader, JsonToken.StartArray);
        var sequence = new List<ClientSequenceJConfig.ClientSequenceElement>();
        while (reader.Read() && reader.TokenType != JsonToken.EndArray)
        {
            Expect(reader, JsonToken.StartArray);
            var trait = reader.ReadAsString();
            var from = reader.ReadAsInt32() ?? 0;
            var to = reader.ReadAsInt32() ?? 0;
            var isGrouped = reader.ReadAsBoolean() ?? false;
            sequence.Add(new(trait, new(from, to), isGrouped, Chance(), Chance(), Chance(), Chance(), Chance(), Chance()));
            reader.Read();
            Expect(reader, JsonToken.EndArray);
        }
        return new([.. sequence]);

        int Chance() => reader.ReadAsInt32() ?? 0;
    }

    public override void WriteJson(JsonWriter writer, ClientSequenceJConfig? value, JsonSerializer serializer)
    {
        writer.WriteStartArray();
        foreach (var guest in value?.Data ?? [])
        {
            writer.WriteStartArray();
            writer.WriteValue(guest.TraitId);
            writer.WriteValue(guest.TimeToArrive.X);
            writer.WriteValue(guest.TimeToArrive.Y);
            writer.WriteValue(guest.GroupWithPrevious);
            writer.WriteValue(guest.PreDishChance);
            writer.WriteValue(guest.VendingChance);
            writer.WriteValue(guest.PhotoChance);
            writer.WriteValue(guest.ToiletChance);
            writer.WriteValue(guest.HeaterChance);
            writer.WriteValue(guest.BuffetChance);
            writer.WriteEndArray();
        }
        writer.WriteEndArray();
    }

    static void Expect(JsonReader reader, JsonToken token)
    {
        if (reader.TokenType != token)
            throw new JsonReaderException($"ClientSequenceJsonConverter: Unexpected token type ({reader.TokenType} at {reader.Path})");
    }
}
