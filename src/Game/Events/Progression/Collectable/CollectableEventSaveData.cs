using System.Reactive;
using Engine;
using Newtonsoft.Json;
using Services.Storage;

namespace Game.Events;

/// <summary>What the player has collected for the running event, and how far that has brought him.</summary>
public sealed class CollectableEventSaveData : StoredDataRecord<CollectableEventSaveData>
{
    /// <summary>A '1' for each step whose rewards were taken and a '0' for each other, from the first step on.</summary>
    [JsonProperty("rs")] public readonly ReactiveValue<string> CollectedTiers = new("");

    /// <summary>Not yet exchanged for steps.</summary>
    [JsonProperty("ce")] public readonly ReactiveValue<int> Items = new();

    /// <summary>Found in levels, and not yet seen being added.</summary>
    [JsonProperty("pe")] public readonly ReactiveValue<int> PendingItems = new();

    /// <summary>How many steps are reached.</summary>
    [JsonProperty("ct")] public readonly ReactiveValue<int> CurrentTier = new();

    /// <summary>-1 before the first season.</summary>
    [JsonProperty("cs")] public readonly ReactiveValue<int> SeasonNumber = new(-1);

    /// <summary>The player has seen the event's window.</summary>
    [JsonProperty("fs")] public readonly ReactiveValue<bool> Presented = new();

    /// <summary>He has taken rewards in this season.</summary>
    [JsonProperty("fr")] public readonly ReactiveValue<bool> HasCollectedRewards = new();

    public override string StorageKey => "colevent";

    protected override IObservable<Unit> FieldChanges => ChangesOf(CollectedTiers, Items, PendingItems, CurrentTier, SeasonNumber, Presented, HasCollectedRewards);

    public override void ResetToDefaults()
    {
        (CollectedTiers.Value, Items.Value, PendingItems.Value, CurrentTier.Value) = ("", 0, 0, 0);
        (SeasonNumber.Value, Presented.Value, HasCollectedRewards.Value) = (-1, false, false);
    }
}
