using System.Reactive;
using Engine;
using Newtonsoft.Json;
using Services.Storage;

namespace Game.Events;

/// <summary>How the player stands in an event where he competes with others, season after season.</summary>
public abstract class SeasonStandingData<T> : StoredDataRecord<T> where T : SeasonStandingData<T>, new()
{
    /// <summary>The points that the player has seen being added.</summary>
    [JsonProperty("p")] public readonly ReactiveValue<int> Points = new();

    /// <summary>Points that were won in levels, and that the player has not seen being added.</summary>
    [JsonProperty("pp")] public readonly ReactiveValue<int> PendingPoints = new();

    /// <summary>The event of the present season. Empty without a season.</summary>
    [JsonProperty("id")] public readonly ReactiveValue<string> EventId = new("");

    /// <summary>The number of the present season, -1 without one.</summary>
    [JsonProperty("cs")] public readonly ReactiveValue<int> SeasonNumber = new(-1);

    /// <summary>The league of the player. The higher it is, the stronger are his opponents.</summary>
    [JsonProperty("d")] public readonly ReactiveValue<int> League = new();

    /// <summary>Seasons won in a row. Below 0: seasons lost in a row.</summary>
    [JsonProperty("vs")] public readonly ReactiveValue<int> WinStreak = new();

    /// <summary>The player has looked at how he stands in this season.</summary>
    [JsonProperty("fs")] public readonly ReactiveValue<bool> Presented = new();

    /// <summary>When the player joined the season. The earliest of all moments as long as he has not.</summary>
    [JsonProperty("st")] public readonly ReactiveValue<DateTime> StartTime = new();

    /// <summary>The seasons whose prizes the player has had. A clock that is set back does not bring them again.</summary>
    [JsonProperty("rw")] public readonly ReactiveList<string> RewardedSeasons = [];

    protected override IObservable<Unit> FieldChanges =>
        ChangesOf(Points, PendingPoints, EventId, SeasonNumber, League, WinStreak, Presented, StartTime, RewardedSeasons);

    /// <summary>Notes that the player has the prize of the present season, or is about to get it.</summary>
    public void MarkRewarded() => RewardedSeasons.Add(NameOf(EventId.Value, SeasonNumber.Value));

    public bool IsRewarded(in EventSeason<CalendarEventHandle> season) =>
        RewardedSeasons.Contains(NameOf(season.Config.Id, season.SeasonNumber));

    static string NameOf(string eventId, int season) => $"{eventId} {season}";

    public override void ResetToDefaults()
    {
        Points.Value = 0;
        PendingPoints.Value = 0;
        League.Value = 0;
        WinStreak.Value = 0;
        EventId.Value = "";
        SeasonNumber.Value = -1;
        Presented.Value = false;
        StartTime.Value = default;
        RewardedSeasons.Clear();
    }
}
