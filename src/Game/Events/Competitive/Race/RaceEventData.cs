using System.Reactive;
using Engine;
using Newtonsoft.Json;
using Services.Storage;

namespace Game.Events;

/// <summary>How the player stands in the race.</summary>
public sealed class RaceEventData : StoredDataRecord<RaceEventData>
{
    [JsonProperty("p")] public readonly ReactiveValue<int> Points = new();

    /// <summary>Won in levels, and not yet added.</summary>
    [JsonProperty("pp")] public readonly ReactiveValue<int> PendingPoints = new();

    /// <summary>Empty without a season.</summary>
    [JsonProperty("id")] public readonly ReactiveValue<string> EventId = new("");

    /// <summary>-1 without a season.</summary>
    [JsonProperty("cs")] public readonly ReactiveValue<int> SeasonNumber = new(-1);

    /// <summary>The higher, the stronger the opponents.</summary>
    [JsonProperty("d")] public readonly ReactiveValue<int> League = new();

    /// <summary>Races won in a row; below 0 those lost in a row.</summary>
    [JsonProperty("vs")] public readonly ReactiveValue<int> WinStreak = new();

    /// <summary>The player has looked at the race of this season.</summary>
    [JsonProperty("fs")] public readonly ReactiveValue<bool> Presented = new();

    /// <summary>The race is over, and the player is in the league that it brought him to.</summary>
    [JsonProperty("co")] public readonly ReactiveValue<bool> Finished = new();

    /// <summary>When the player set off. The earliest of all moments as long as he has not.</summary>
    [JsonProperty("st")] public readonly ReactiveValue<DateTime> StartTime = new();

    /// <summary>When his points last changed.</summary>
    [JsonProperty("lu")] public readonly ReactiveValue<DateTime> PointsTime = new();

    /// <summary>Where the player last saw himself.</summary>
    [JsonProperty("ppv")] public readonly ReactiveValue<int> PlayerShownPoints = new();

    /// <summary>Where he last saw each of his opponents, by their names.</summary>
    [JsonProperty("opv")] public readonly ReactiveDictionary<string, int> OpponentShownPoints = [];

    public override string StorageKey => "trnmtpizzarace";

    protected override IObservable<Unit> FieldChanges => ChangesOf(Points, PendingPoints, EventId, SeasonNumber, League, WinStreak, Presented, Finished, StartTime,
        PointsTime, PlayerShownPoints, OpponentShownPoints);

    public override void ResetToDefaults()
    {
        (Points.Value, PendingPoints.Value, League.Value, WinStreak.Value, PlayerShownPoints.Value) = (0, 0, 0, 0, 0);
        (EventId.Value, SeasonNumber.Value, Presented.Value, Finished.Value) = ("", -1, false, false);
        (StartTime.Value, PointsTime.Value) = (default, default);
        OpponentShownPoints.Clear();
    }
}
