using System.Reactive;
using Engine;
using Engine.Streams;
using Newtonsoft.Json;

namespace Game.Events;

/// <summary>How the player stands in the league.</summary>
public sealed class BattleEventData : SeasonStandingData<BattleEventData>
{
    /// <summary>When the player's points last changed.</summary>
    [JsonProperty("ut")] public readonly ReactiveValue<DateTime> PointsTime = new();

    /// <summary>The points with which the player joined the season, -1 before that.</summary>
    [JsonProperty("ip")] public readonly ReactiveValue<int> InitialPoints = new(-1);

    /// <summary>The player's place in the rating when he last saw it, counted from 0; -1 before that.</summary>
    [JsonProperty("pi")] public readonly ReactiveValue<int> ShownPlayerIndex = new(-1);

    /// <summary>The look of a season that has ended without a prize, until the player has been told.</summary>
    [JsonProperty("ls")] public readonly ReactiveValue<BattleSkinType?> LostSeason = new();

    public override string StorageKey => "tournament";

    protected override IObservable<Unit> FieldChanges =>
        base.FieldChanges.Merge(ChangesOf(PointsTime, InitialPoints, ShownPlayerIndex, LostSeason));

    public override void ResetToDefaults()
    {
        base.ResetToDefaults();
        PointsTime.Value = default;
        LostSeason.Value = null;
        InitialPoints.Value = -1;
        ShownPlayerIndex.Value = -1;
    }
}
