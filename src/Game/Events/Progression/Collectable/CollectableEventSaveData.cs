using System.Reactive;
using Engine;
using Newtonsoft.Json;
using Services.Storage;

namespace Game.Events;

/// <summary>What the player has collected in the like hunt of the season, and how far that has brought him.</summary>
public sealed class CollectableEventSaveData : StoredDataRecord<CollectableEventSaveData>
{
    /// <summary>A '1' for each step whose rewards were taken and a '0' for each other, from the first step on.</summary>
    [JsonProperty("rs")] public readonly ReactiveValue<string> CollectedTiers = new("");

    /// <summary>Items that are not yet exchanged for steps.</summary>
    [JsonProperty("ce")] public readonly ReactiveValue<int> Items = new();

    /// <summary>Items that were found in levels, and that the player has not seen being added.</summary>
    [JsonProperty("pe")] public readonly ReactiveValue<int> PendingItems = new();

    /// <summary>How many steps are reached.</summary>
    [JsonProperty("ct")] public readonly ReactiveValue<int> CurrentTier = new();

    /// <summary>The season that the progress belongs to, -1 before the first one.</summary>
    [JsonProperty("cs")] public readonly ReactiveValue<int> SeasonNumber = new(-1);

    /// <summary>The player has seen the window of this like hunt.</summary>
    [JsonProperty("fs")] public readonly ReactiveValue<bool> Presented = new();

    /// <summary>The player has taken rewards in this season.</summary>
    [JsonProperty("fr")] public readonly ReactiveValue<bool> HasCollectedRewards = new();

    public override string StorageKey => "colevent";

    protected override IObservable<Unit> FieldChanges =>
        ChangesOf(CollectedTiers, Items, PendingItems, CurrentTier, SeasonNumber, Presented, HasCollectedRewards);

    public override void ResetToDefaults()
    {
        CollectedTiers.Value = "";
        Items.Value = 0;
        PendingItems.Value = 0;
        CurrentTier.Value = 0;
        SeasonNumber.Value = -1;
        Presented.Value = false;
        HasCollectedRewards.Value = false;
    }
}
