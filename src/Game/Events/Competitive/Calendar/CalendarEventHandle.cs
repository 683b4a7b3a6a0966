using System.Runtime.CompilerServices;
using Game.Config;

namespace Game.Events;

/// <summary>
/// One event of a set, as it is for the players of one league. Two handles are the same when they name the same event of
/// the same set for the same league, whatever the calendar says about it.
/// </summary>
public readonly struct CalendarEventHandle(string id, int difficulty, CompetitiveEventsSequence? sequence, CalendarEventConfig? config)
    : IEquatable<CalendarEventHandle>
{
    /// <summary>The league of the players for whom the event is.</summary>
    public int Difficulty { get; } = difficulty;

    public CompetitiveEventsSequence? Sequence { get; } = sequence;

    /// <summary>The name of the event, in its set and in the calendar.</summary>
    public string Id { get => field ?? ""; } = id;

    public CalendarEventConfig? Config { get; } = config;

    /// <summary>The points for winning an easy level.</summary>
    public int EasyMultiplier => Sequence?.EasyMultiplier(Id) ?? 0;

    /// <summary>The points for winning a hard level.</summary>
    public int HardMultiplier => Sequence?.HardMultiplier(Id) ?? 0;

    /// <summary>How many compete, the player included.</summary>
    public int ParticipantsCount => Sequence?.ParticipantsCount(Id) ?? 0;

    public int PointsTarget => Sequence?.PointsTarget(Id) ?? -1;

    public CompetitiveEventKind Collectable => Sequence?.Collectable(Id) ?? CompetitiveEventKind.Unknown;

    /// <summary>How many places win something.</summary>
    public int RewardRanksCount => Sequence?.GetRewards(Id).Count ?? 0;

    /// <summary>How often an opponent of each difficulty is drawn.</summary>
    public IReadOnlyList<double> OpponentWeights => Sequence?.GetOpponentWeights(Id, Difficulty) ?? [];

    /// <param name="rank">Counted from 0.</param>
    public IReadOnlyList<EventRewardPacket>? GetRankRewards(int rank) =>
        rank >= 0 && rank < RewardRanksCount ? Sequence!.GetRewards(Id)[rank] : null;

    public bool Equals(CalendarEventHandle other) =>
        ReferenceEquals(Sequence, other.Sequence) && Difficulty == other.Difficulty && Id == other.Id;

    public override bool Equals(object? other) => other is CalendarEventHandle handle && Equals(handle);

    public override int GetHashCode() => HashCode.Combine(Sequence == null ? 0 : RuntimeHelpers.GetHashCode(Sequence), Id, Difficulty);

    public static bool operator ==(CalendarEventHandle left, CalendarEventHandle right) => left.Equals(right);

    public static bool operator !=(CalendarEventHandle left, CalendarEventHandle right) => !left.Equals(right);
}
