using System.Linq;
using Game.Config;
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
    /// <summary>How many seasons won in a row lead one league up.</summary>
    [JsonProperty] public int VictoriesToUpgrade { get; init; }

    /// <summary>How many seasons lost in a row lead one league down.</summary>
    [JsonProperty] public int FailuresToDowngrade { get; init; }

    /// <summary>The events by id, in the order in which they are asked whether they run.</summary>
    [JsonProperty]
    public IReadOnlyDictionary<string, TournamentEventConfig> Events { get; init; } = new Dictionary<string, TournamentEventConfig>();

    /// <summary>The highest league.</summary>
    public int MaxDifficulty => Leagues.Max();

    /// <summary>The lowest league.</summary>
    public int MinDifficulty => Leagues.Min();

    /// <summary>The leagues of the first event, which hold for all events. There is always a league 0.</summary>
    IEnumerable<int> Leagues => Events.Values.Take(1).SelectMany(one => one.OpponentWeights.Keys).Append(0);

    /// <summary>The points that end a race.</summary>
    public int PointsTarget(string id) => Find(id)?.PointsTarget ?? 0;

    /// <summary>The points for winning an easy level.</summary>
    public int EasyMultiplier(string id) => Find(id)?.EasyMultiplier ?? 1;

    /// <summary>The points for winning a hard level.</summary>
    public int HardMultiplier(string id) => Find(id)?.HardMultiplier ?? 1;

    /// <summary>How many compete, the player included.</summary>
    public int ParticipantsCount(string id) => Find(id)?.ParticipantsCount ?? 0;

    public CompetitiveEventKind Collectable(string id) => Find(id)?.Collectable ?? CompetitiveEventKind.Unknown;

    /// <summary>The prizes of each place, the winner's first.</summary>
    public IReadOnlyList<IReadOnlyList<Config.EventRewardPacket>> GetRewards(string id) => Find(id)?.Rewards ?? [];

    /// <summary>
    /// How often an opponent of each difficulty is drawn. A league without weights of its own has those of the next league towards 0.
    /// </summary>
    public IReadOnlyList<double> GetOpponentWeights(string id, int difficulty)
    {
        if (Find(id)?.OpponentWeights is not { } leagues)
            return [];
        var towardsFirst = leagues.Keys.Where(league => league >= Math.Min(difficulty, 0) && league <= Math.Max(difficulty, 0)).ToArray();
        return towardsFirst.Length == 0 ? [] : leagues[towardsFirst.MaxBy(static league => Math.Abs((long)league))].Values;
    }

    /// <summary>The event that runs now for a player at that level of the game.</summary>
    /// <param name="origin">The calendar's weeks are counted from this day on.</param>
    public bool TryFindActiveEvent(
        DateTime origin, DateTime now, LevelId level, int difficulty, CalendarEventsConfig calendar, out CalendarEventHandle handle)
    {
        foreach (var id in Events.Keys)
        {
            if (!TryGetEventHandle(id, difficulty, calendar, out handle))
                continue;
            if (level >= handle.Config!.UnlockedAt && handle.Config.IsActiveOn(now, origin))
                return true;
        }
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
