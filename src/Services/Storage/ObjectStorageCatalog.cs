using Newtonsoft.Json;

namespace Services.Storage;

/// <summary>The content of the file with the player's progress: every record under its name, and two counters.</summary>
[JsonObject(MemberSerialization.OptIn)]
public sealed class ObjectStorageCatalog
{
    /// <summary>Seconds that were played with this file.</summary>
    [JsonProperty("totalTime")] public int TotalPlayTime { get; set; }

    /// <summary>How often the game has started with this file.</summary>
    [JsonProperty("launches")] public int LaunchesCount { get; set; }

    /// <summary>When the file was written, in universal time. Its head says so; null in files of earlier versions.</summary>
    [JsonIgnore] public DateTime? SavedAt { get; set; }

    [JsonProperty("storages")] public Dictionary<string, StorageContainer> Storages { get; private set; } = null!;

    /// <summary>True while a change of the catalog has not reached the disk yet.</summary>
    public bool IsDirty { get; set; }

    /// <summary>The <see cref="TotalPlayTime"/> that has reached the disk.</summary>
    public long LastSerializedTotalPlayTime { get; set; }

    /// <summary>
    /// How many records are being packed for the catalog. The file is not written before they are ready, so that changes which belong
    /// together arrive together.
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
