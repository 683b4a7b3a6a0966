using Engine;

namespace Game.Events;

/// <summary>Whoever stands in a rating.</summary>
public interface ICompetitor
{
    string Name { get; }

    Sprite? Avatar { get; }

    CompetitorScore Score { get; }
}

/// <summary>One who plays by himself.</summary>
public interface ISimulatedCompetitor : ICompetitor
{
    /// <summary>His number among those who play, the player being the first.</summary>
    uint Id { get; }

    /// <summary>When he reaches the target. The longest time of all: never.</summary>
    TimeSpan FinishTime { get; }

    void Initialize();

    /// <param name="elapsed">Since the player set off.</param>
    void Update(TimeSpan elapsed);
}

/// <summary>Tells developers more than its name.</summary>
public interface IDebugNameable
{
    void SetDebugMode(bool isOn);
}
