using System.Reactive;
using Engine;
using Newtonsoft.Json;
using Services.Storage;

namespace Game.Models;

/// <summary>How far the player is.</summary>
public sealed class ProgressSaveData : StoredDataRecord<ProgressSaveData>
{
    /// <summary>How far the player is in each restaurant. The first entry is restaurant 1.</summary>
    [JsonProperty("progress")] public readonly ReactiveList<RestaurantProgress> Restaurants = [];

    [JsonProperty("tcs")] public readonly ReactiveList<string> Tags = [];

    /// <summary>How often the present level was begun.</summary>
    [JsonProperty("retries")] public readonly ReactiveValue<int> Retries = new();

    public override string StorageKey => "progress";

    protected override IObservable<Unit> FieldChanges => ChangesOf(Restaurants, Tags, Retries);

    public override void ResetToDefaults()
    {
        Restaurants.Clear();
        Tags.Clear();
        Retries.Value = 0;
    }
}
