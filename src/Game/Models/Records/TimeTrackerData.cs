using System.Reactive;
using Engine;
using Newtonsoft.Json;
using Services.Storage;

namespace Game.Models;

/// <summary>When each of the periods began that <see cref="TimeTrackerModel"/> counts.</summary>
public sealed class TimeTrackerData : StoredDataRecord<TimeTrackerData>, ISnapshotCopyable<TimeTrackerData>
{
    /// <summary>When each period began, in whole seconds of the game's clock.</summary>
    [JsonProperty("tt")] public readonly ReactiveDictionary<string, long> Entries = [];

    public override string StorageKey => "timetracker";

    protected override IObservable<Unit> FieldChanges => ChangesOf(Entries);

    public override void ResetToDefaults() => Clear();

    public void Clear() => Entries.Clear();

    public void CopyTo(TimeTrackerData target)
    {
        foreach (var (key, start) in Entries)
            target.Entries.Add(key, start);
    }
}
