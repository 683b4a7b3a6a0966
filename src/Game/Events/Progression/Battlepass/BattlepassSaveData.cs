using System.Reactive;
using Engine;
using Newtonsoft.Json;
using Services.Storage;

namespace Game.Events;

/// <summary>How far the player is in the season menu.</summary>
public sealed class BattlepassSaveData : StoredDataRecord<BattlepassSaveData>
{
    /// <summary>The season that the player's progress belongs to, 0 for none.</summary>
    [JsonProperty("currentSeason")] public readonly ReactiveValue<int> CurrentSeason = new();

    /// <summary>The last season that golden tickets pay for.</summary>
    [JsonProperty("paidSeason")] public readonly ReactiveValue<int> PaidSeason = new();

    public override string StorageKey => "battlepass";

    protected override IObservable<Unit> FieldChanges => ChangesOf(CurrentSeason, PaidSeason);

    public override void ResetToDefaults() => (CurrentSeason.Value, PaidSeason.Value) = (0, 0);
}
