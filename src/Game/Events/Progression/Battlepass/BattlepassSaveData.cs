using System.Reactive;
using Engine;
using Newtonsoft.Json;
using Services.Storage;

namespace Game.Events;

/// <summary>How far the player is in the season menu.</summary>
public sealed class BattlepassSaveData : StoredDataRecord<BattlepassSaveData>
{
    /// <summary>The golden side is open in this season.</summary>
    [JsonProperty("vipActive")] public readonly ReactiveValue<bool> VipActive = new();

    /// <summary>A '1' for each step whose rewards were taken and a '0' for each other, from the first step on.</summary>
    [JsonProperty("freeRewards")] public readonly ReactiveValue<string> FreeRewards = new("");

    [JsonProperty("goldRewards")] public readonly ReactiveValue<string> GoldRewards = new("");

    /// <summary>Not yet exchanged for steps.</summary>
    [JsonProperty("totalMedals")] public readonly ReactiveValue<int> TotalMedals = new();

    /// <summary>Won in levels, and not yet seen being added.</summary>
    [JsonProperty("pendingMedals")] public readonly ReactiveValue<int> PendingMedals = new();

    /// <summary>How many steps are reached.</summary>
    [JsonProperty("currentTier")] public readonly ReactiveValue<int> CurrentTier = new();

    /// <summary>The season that the player's progress belongs to, 0 or less for none.</summary>
    [JsonProperty("currentSeason")] public readonly ReactiveValue<int> CurrentSeason = new();

    /// <summary>The last season that golden tickets pay for.</summary>
    [JsonProperty("paidSeason")] public readonly ReactiveValue<int> PaidSeason = new();

    /// <summary>Golden tickets that came between two seasons, and wait for the next one.</summary>
    [JsonProperty("waitingTickets")] public readonly ReactiveValue<int> WaitingTickets = new();

    /// <summary>The seasons whose end the player has seen. A clock that is set back does not bring them again.</summary>
    [JsonProperty("completedSeasons")] public readonly ReactiveList<int> CompletedSeasons = [];

    public override string StorageKey => "battlepass";

    protected override IObservable<Unit> FieldChanges =>
        ChangesOf(VipActive, FreeRewards, GoldRewards, TotalMedals, PendingMedals, CurrentTier, CurrentSeason, PaidSeason, WaitingTickets, CompletedSeasons);

    public override void ResetToDefaults()
    {
        (CurrentSeason.Value, PaidSeason.Value, WaitingTickets.Value) = (0, 0, 0);
        VipActive.Value = false;
        CompletedSeasons.Clear();
        ClearProgress();
    }

    /// <summary>What the player has reached in one season.</summary>
    public void ClearProgress()
    {
        (TotalMedals.Value, PendingMedals.Value, CurrentTier.Value) = (0, 0, 0);
        (FreeRewards.Value, GoldRewards.Value) = ("", "");
    }
}
