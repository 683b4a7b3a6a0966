using Newtonsoft.Json;

namespace Services.Storage;

/// <summary>A record as it lies in the file: packed, encrypted, and labelled with what is needed to open it.</summary>
[JsonObject(MemberSerialization.OptIn)]
public sealed class StorageContainer
{
    [JsonConstructor]
    StorageContainer() => Data = [];

    public StorageContainer(int version, StorageFormat format, EncryptionMode encryption, byte[] data) =>
        (Version, Format, Encryption, Data) = (version, format, encryption, data);

    /// <summary>The version of the record's format. A program that only knows older versions leaves the record alone.</summary>
    [JsonProperty("version")] public int Version { get; private set; }

    [JsonProperty("fmt")] public StorageFormat Format { get; private set; }

    [JsonProperty("mode")] public EncryptionMode Encryption { get; private set; }

    [JsonProperty("data")] public byte[] Data { get; private set; }

    /// <summary>Numbers the copies that were taken of records, so that an older one never replaces a newer one.</summary>
    internal long Taken { get; init; }
}
