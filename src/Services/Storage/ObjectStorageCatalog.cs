using Newtonsoft.Json;

namespace Services.Storage;

/// <summary>All that the file of the player's progress holds: every record under its name, and two counters.</summary>
[JsonObject(MemberSerialization.OptIn)]
public sealed class ObjectStorageCatalog
{
    /// <summary>Seconds.</summary>
    [JsonProperty("totalTime")] public int TotalPlayTime { get; set; }

    /// <summary>How often the game has started with this file.</summary>
    [JsonProperty("launches")] public int LaunchesCount { get; set; }

    [JsonProperty("storages")] public Dictionary<string, StorageContainer> Storages { get; private set; } = null!;

    /// <summary>Something in here has not reached the disk.</summary>
    public bool IsDirty { get; set; }

    /// <summary><see cref="TotalPlayTime"/> as the disk knows it.</summary>
    public long LastSerializedTotalPlayTime { get; set; }

    /// <summary>
    /// Records on their way in here. While there are any the file is not written, so that what belongs together arrives together.
    /// </summary>
    internal long RunningTasks;

    public static ObjectStorageCatalog Create()
    {
        var catalog = new ObjectStorageCatalog();
        catalog.EnsureStorages();
        return catalog;
    }

    public void EnsureStorages() => Storages ??= [];
}
