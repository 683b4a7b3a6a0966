using Engine;
using Newtonsoft.Json;

namespace Game.Config;

/// <summary>Who comes to a level and when, before chance has decided what is left open.</summary>
[JsonConverter(typeof(ClientSequenceJsonConverter))]
public sealed partial class ClientSequenceJConfig : ClientSequenceJConfig.IWriteAccess
{
    /// <summary>Seconds from one member of a group to the next.</summary>
    public const float GroupSpawnPeriod = 0.5f;

    ClientSequenceElement[] _sequence = [];

    /// <summary>For whoever converts a configuration; the game only reads.</summary>
    public interface IWriteAccess
    {
        ClientSequenceElement[] Data { get; set; }
    }

    public ClientSequenceJConfig() { }

    public ClientSequenceJConfig(ClientSequenceElement[] sequence) => _sequence = sequence;

    public IReadOnlyList<ClientSequenceElement> Data => _sequence;

    ClientSequenceElement[] IWriteAccess.Data { get => _sequence; set => _sequence = value; }

    /// <summary>One guest. Chances are in percent.</summary>
    /// <param name="TraitId">None when the configuration names a trait that does not exist.</param>
    /// <param name="TimeToArrive">Whole seconds after the level has begun, at least and at most.</param>
    /// <param name="GroupWithPrevious">Comes together with the guest before.</param>
    public sealed record ClientSequenceElement(string? TraitId, Vector2Int TimeToArrive, bool GroupWithPrevious,
        int PreDishChance, int VendingChance, int PhotoChance, int ToiletChance, int HeaterChance, int BuffetChance);
}

/// <summary>One array for each guest: [trait, earliest, latest, grouped, and the six chances]</summary>
sealed class ClientSequenceJsonConverter : JsonConverter<ClientSequenceJConfig>
{
    public override ClientSequenceJConfig ReadJson(JsonReader reader, Type objectType, ClientSequenceJConfig? existingValue, bool hasExistingValue, JsonSerializer serializer)
    {
        if (reader.TokenType == JsonToken.Null)
            return new();   // one level without guests is no reason to refuse all others
        Expect(reader, JsonToken.StartArray);
        var sequence = new List<ClientSequenceJConfig.ClientSequenceElement>();
        while (reader.Read() && reader.TokenType != JsonToken.EndArray)
        {
            Expect(reader, JsonToken.StartArray);
            var trait = reader.ReadAsString();
            var (from, to) = (reader.ReadAsInt32() ?? 0, reader.ReadAsInt32() ?? 0);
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
            foreach (var chance in (ReadOnlySpan<int>)[guest.PreDishChance, guest.VendingChance, guest.PhotoChance, guest.ToiletChance, guest.HeaterChance, guest.BuffetChance])
                writer.WriteValue(chance);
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
