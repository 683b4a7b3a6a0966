using Engine;

namespace Game.Events;

/// <summary>The player or one of his opponents, with a line in the rating.</summary>
public interface ICompetitor
{
    string Name { get; }

    Sprite? Avatar { get; }

    CompetitorScore Score { get; }
}

/// <summary>An opponent of the player, whose playing is simulated.</summary>
public interface ISimulatedCompetitor : ICompetitor
{
    /// <summary>The number of this opponent among the competitors. The player is number 1.</summary>
    uint Id { get; }

    /// <summary>When this opponent reaches the target. The longest of all times stands for never.</summary>
    TimeSpan FinishTime { get; }

    void Initialize();

    /// <param name="elapsed">The time since the player set off.</param>
    void Update(TimeSpan elapsed);
}

/// <summary>A competitor who can show developers his profile in place of his name.</summary>
public interface IDebugNameable
{
    void SetDebugMode(bool isOn);
}
