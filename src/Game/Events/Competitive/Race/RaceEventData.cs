using System.Reactive;
using Engine;
using Engine.Streams;
using Newtonsoft.Json;

namespace Game.Events;

/// <summary>How the player stands in the race.</summary>
public sealed class RaceEventData : SeasonStandingData<RaceEventData>
{
    /// <summary>The race is over, and the player is in the league that it brought him to.</summary>
    [JsonProperty("co")] public readonly ReactiveValue<bool> Finished = new();

    /// <summary>When the player's points last changed.</summary>
    [JsonProperty("lu")] public readonly ReactiveValue<DateTime> PointsTime = new();

    /// <summary>The points with which the player last saw himself.</summary>
    [JsonProperty("ppv")] public readonly ReactiveValue<int> PlayerShownPoints = new();

    /// <summary>The points with which the player last saw each of his opponents, by their names.</summary>
    [JsonProperty("opv")] public readonly ReactiveDictionary<string, int> OpponentShownPoints = [];

    /// <summary>
    /// The last race whose time ran out before the player came in. The next race may begin before he has been told how he stood.
    /// </summary>
    [JsonProperty("ro")] public readonly ReactiveValue<RaceStanding?> RunOut = new();

    public override string StorageKey => "trnmtpizzarace";

    protected override IObservable<Unit> FieldChanges =>
        base.FieldChanges.Merge(ChangesOf(Finished, PointsTime, PlayerShownPoints, OpponentShownPoints, RunOut));

    public override void ResetToDefaults()
    {
        base.ResetToDefaults();
        Finished.Value = false;
        PointsTime.Value = default;
        PlayerShownPoints.Value = 0;
        RunOut.Value = null;
        OpponentShownPoints.Clear();
    }
}
