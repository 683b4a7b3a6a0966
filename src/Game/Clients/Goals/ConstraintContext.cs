using Engine;

namespace Game.Clients;

/// <summary>What targets and constraints of a level follow.</summary>
public sealed record ConstraintContext(LevelEarningsLedger MainStats, IReadOnlyReactiveValue<LevelStatsSnapshot> DetailedStats);
