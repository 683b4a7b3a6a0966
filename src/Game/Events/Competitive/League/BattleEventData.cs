using System.Reactive;
using Engine;
using Newtonsoft.Json;
using Services.Storage;

namespace Game.Events;

/// <summary>How the player stands in the league.</summary>
public sealed class BattleEventData : StoredDataRecord<BattleEventData>
{
    /// <summary>Those that the player has seen being added.</summary>
    [JsonProperty("p")] public readonly ReactiveValue<int> Points = new();

    /// <summary>Won in levels, and not yet seen.</summary>
    [JsonProperty("pp")] public readonly ReactiveValue<int> PendingPoints = new();

    /// <summary>Empty without a season.</summary>
    [JsonProperty("id")] public readonly ReactiveValue<string> EventId = new("");

    /// <summary>-1 without a season.</summary>
    [JsonProperty("cs")] public readonly ReactiveValue<int> SeasonNumber = new(-1);

    /// <summary>The higher, the stronger the opponents.</summary>
    [JsonProperty("d")] public readonly ReactiveValue<int> League = new();

    /// <summary>Seasons won in a row; below 0 those lost in a row.</summary>
    [JsonProperty("vs")] public readonly ReactiveValue<int> WinStreak = new();

    /// <summary>The player has looked at the rating of this season.</summary>
    [JsonProperty("fs")] public readonly ReactiveValue<bool> Presented = new();

    /// <summary>When he joined the season. The earliest of all moments as long as he has not.</summary>
    [JsonProperty("st")] public readonly ReactiveValue<DateTime> StartTime = new();

    /// <summary>When his points last changed.</summary>
    [JsonProperty("ut")] public readonly ReactiveValue<DateTime> PointsTime = new();

    /// <summary>The first points of the season, -1 before them.</summary>
    [JsonProperty("ip")] public readonly ReactiveValue<int> InitialPoints = new(-1);

    /// <summary>His place in the rating when he last saw it, counted from 0; -1 before that.</summary>
    [JsonProperty("pi")] public readonly ReactiveValue<int> ShownPlayerIndex = new(-1);

    /// <summary>The season for which he had his last prize. A clock that is set back does not bring it again.</summary>
    [JsonProperty("rs")] public readonly ReactiveValue<int> RewardedSeason = new(-1);

    public override string StorageKey => "tournament";

    protected override IObservable<Unit> FieldChanges => ChangesOf(Points, PendingPoints, EventId, SeasonNumber, League, WinStreak, Presented, StartTime,
        PointsTime, InitialPoints, ShownPlayerIndex, RewardedSeason);

    public override void ResetToDefaults()
    {
        (Points.Value, PendingPoints.Value, League.Value, WinStreak.Value) = (0, 0, 0, 0);
        (EventId.Value, SeasonNumber.Value, Presented.Value) = ("", -1, false);
        (StartTime.Value, PointsTime.Value) = (default, default);
        (InitialPoints.Value, ShownPlayerIndex.Value, RewardedSeason.Value) = (-1, -1, -1);
    }
}
