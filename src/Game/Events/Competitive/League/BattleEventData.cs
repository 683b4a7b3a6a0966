using System.Reactive;
using Engine;
using Engine.Streams;
using Newtonsoft.Json;

namespace Game.Events;

/// <summary>How the player stands in the league.</summary>
public sealed class BattleEventData : SeasonStandingData<BattleEventData>
{
    /// <summary>When his points last changed.</summary>
    [JsonProperty("ut")] public readonly ReactiveValue<DateTime> PointsTime = new();

    /// <summary>The first points of the season, -1 before them.</summary>
    [JsonProperty("ip")] public readonly ReactiveValue<int> InitialPoints = new(-1);

    /// <summary>His place in the rating when he last saw it, counted from 0; -1 before that.</summary>
    [JsonProperty("pi")] public readonly ReactiveValue<int> ShownPlayerIndex = new(-1);

    /// <summary>What a season counted that has ended without a prize, until he has been told.</summary>
    [JsonProperty("ls")] public readonly ReactiveValue<BattleSkinType?> LostSeason = new();

    public override string StorageKey => "tournament";

    protected override IObservable<Unit> FieldChanges =>
        base.FieldChanges.Merge(ChangesOf(PointsTime, InitialPoints, ShownPlayerIndex, LostSeason));

    public override void ResetToDefaults()
    {
        base.ResetToDefaults();
        (PointsTime.Value, LostSeason.Value) = (default, null);
        (InitialPoints.Value, ShownPlayerIndex.Value) = (-1, -1);
    }
}
