using System.Reactive;
using Engine;
using Newtonsoft.Json;
using Services.Storage;
using Varnholt.Tools.EnumExtensions;

namespace Game.Shop;

/// <summary>The rewards that the player gets for watching an advertisement.</summary>
public enum AdLotKind
{
    ExtraLives = 0,
}

/// <summary>The advertisements that the player has watched for a reward.</summary>
public sealed class AdsSaveData : StoredDataRecord<AdsSaveData>
{
    /// <summary>How many advertisements the player has watched to the end, since the first start.</summary>
    [JsonProperty("adc")] public readonly ReactiveValue<int> WatchedAdsCount = new();

    /// <summary>The time from which on each reward can be had again.</summary>
    [JsonProperty("nrt")] public readonly ReactiveDictionary<AdLotKind, DateTime> NextRefreshTimes = [];

    public override string StorageKey => "ads";

    protected override IObservable<Unit> FieldChanges => ChangesOf(WatchedAdsCount, NextRefreshTimes);

    public override void ResetToDefaults()
    {
        WatchedAdsCount.Value = 0;
        foreach (var lot in EnumTools<AdLotKind>.Values)
            NextRefreshTimes[lot] = DateTime.MinValue;
    }
}
