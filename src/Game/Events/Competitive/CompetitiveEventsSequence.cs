using System.Linq;
using Game.Models;
using Newtonsoft.Json;

namespace Game.Events;

/// <summary>
/// A set of events of one kind, leagues or races. One of them runs at a time. An event that the set does not know gives
/// nothing, and one point for a won level.
/// </summary>
[JsonObject(MemberSerialization.OptIn)]
public sealed class CompetitiveEventsSequence
{
    /// <summary>So many won seasons in a row lead one league up.</summary>
    [JsonProperty] public int VictoriesToUpgrade { get; init; }

    /// <summary>So many lost ones lead one down.</summary>
    [JsonProperty] public int FailuresToDowngrade { get; init; }

    /// <summary>By id, in the order in which they are asked whether they run.</summary>
    [JsonProperty] public IReadOnlyDictionary<string, TournamentEventConfig> Events { get; init; } = new Dictionary<string, TournamentEventConfig>();

    /// <summary>The highest league.</summary>
    public int MaxDifficulty => Leagues.Max();

    /// <summary>The lowest one.</summary>
    public int MinDifficulty => Leagues.Min();

    /// <summary>Those of the first event hold for all of them. There is always a league 0.</summary>
    IEnumerable<int> Leagues => Events.Values.Take(1).SelectMany(one => one.OpponentWeights.Keys).Append(0);

    /// <summary>What ends a race.</summary>
    public int PointsTarget(string id) => Find(id)?.PointsTarget ?? 0;

    /// <summary>The points for an easy level that was won.</summary>
    public int EasyMultiplier(string id) => Find(id)?.EasyMultiplier ?? 1;

    /// <summary>The points for a hard one.</summary>
    public int HardMultiplier(string id) => Find(id)?.HardMultiplier ?? 1;

    /// <summary>The player included.</summary>
    public int ParticipantsCount(string id) => Find(id)?.ParticipantsCount ?? 0;

    public CompetitiveEventKind Collectable(string id) => Find(id)?.Collectable ?? CompetitiveEventKind.Unknown;

    /// <summary>One list for each place, the first one first.</summary>
    public IReadOnlyList<IReadOnlyList<Config.EventRewardPacket>> GetRewards(string id) => Find(id)?.Rewards ?? [];

    /// <summary>How often an opponent of each difficulty is drawn. A league without own weights has those of the next one towards 0.</summary>
    public IReadOnlyList<double> GetOpponentWeights(string id, int difficulty)
    {
        var leagues = Find(id)?.OpponentWeights ?? new Dictionary<int, Config.DoubleListValue>();
        var towardsFirst = leagues.Keys.Where(league => difficulty < 0 ? league >= difficulty && league <= 0 : league <= difficulty && league >= 0);
        return towardsFirst.Select(static league => (int?)league).MaxBy(static league => Math.Abs((long)league!)) is { } nearest ? leagues[nearest].Values : [];
    }

    /// <summary>The event that runs now for a player at that level of the game.</summary>
    /// <param name="origin">The calendar's weeks are counted from this day on.</param>
    public bool TryFindActiveEvent(DateTime origin, DateTime now, LevelId level, int difficulty, CalendarEventsConfig calendar, out CalendarEventHandle handle)
    {
        foreach (var id in Events.Keys)
            if (TryGetEventHandle(id, difficulty, calendar, out handle) && level >= handle.Config!.UnlockedAt && handle.Config.IsActiveOn(now, origin))
                return true;
        handle = default;
        return false;
    }

    /// <summary>Any event that both the set and the calendar know, whether it runs or not.</summary>
    public bool TryGetEventHandle(string id, int difficulty, CalendarEventsConfig calendar, out CalendarEventHandle handle)
    {
        var isKnown = Events.ContainsKey(id) & calendar.TryGetEvent(id, out var config);
        handle = isKnown ? new(id, difficulty, this, config) : default;
        return isKnown;
    }

    TournamentEventConfig? Find(string id) => Events.GetValueOrDefault(id);
}
