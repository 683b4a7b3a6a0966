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

    /// <summary>A '1' for each step whose free rewards were taken and a '0' for each other, from the first step on.</summary>
    [JsonProperty("freeRewards")] public readonly ReactiveValue<string> FreeRewards = new("");

    /// <summary>A '1' for each step whose golden rewards were taken and a '0' for each other, from the first step on.</summary>
    [JsonProperty("goldRewards")] public readonly ReactiveValue<string> GoldRewards = new("");

    /// <summary>Medals that are not yet exchanged for steps.</summary>
    [JsonProperty("totalMedals")] public readonly ReactiveValue<int> TotalMedals = new();

    /// <summary>Medals that were won in levels, and that the player has not seen being added.</summary>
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
        ChangesOf(VipActive, FreeRewards, GoldRewards, TotalMedals, PendingMedals, CurrentTier, CurrentSeason, PaidSeason, WaitingTickets,
            CompletedSeasons);

    public override void ResetToDefaults()
    {
        CurrentSeason.Value = 0;
        PaidSeason.Value = 0;
        WaitingTickets.Value = 0;
        VipActive.Value = false;
        CompletedSeasons.Clear();
        ClearProgress();
    }

    /// <summary>Forgets what the player has reached in his season.</summary>
    public void ClearProgress()
    {
        TotalMedals.Value = 0;
        PendingMedals.Value = 0;
        CurrentTier.Value = 0;
        FreeRewards.Value = "";
        GoldRewards.Value = "";
    }
}
