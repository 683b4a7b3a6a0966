using Engine;
using Game.Config;
using Game.Level;

namespace Game.Clients;

/// <summary>Counts what happens in a level, and knows whether its goal is reached.</summary>
public sealed class LevelGoalStation(LevelJConfig level) : StationBase
{
    readonly ReactiveValue<LevelStatsSnapshot> _stats = new(LevelStatsSnapshot.Initial);
    readonly HashSet<object> _pendingRewards = [];

    public LevelJConfig Level { get; } = level;

    public ILevelTarget? Target { get; private set; }

    public ILevelConstraint[] Constraints { get; private set; } = [];

    public IReadOnlyReactiveValue<LevelStatsSnapshot> DetailedStats => _stats;

    /// <summary>The target is reached, and no constraint is broken.</summary>
    public bool IsGoalReached() => (Target == null || Target.IsSuccess()) && !Array.Exists(Constraints, static constraint => constraint.IsFailed());

    /// <summary>A like or a smile is still on its way.</summary>
    public bool HasPendingRewards() => _pendingRewards.Count > 0;

    /// <summary>A second chance forgives what broke the constraints.</summary>
    public void ResetConstraintStats() => _stats.Value = _stats.Value with { IsClean = true, NoDrop = true, MissedWishes = 0 };

    protected override void OnInit() { }
}
