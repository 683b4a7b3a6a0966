using Game.Config;

namespace Game.Clients;

/// <summary>What must not happen in a level.</summary>
public interface ILevelConstraint : IDisposable
{
    /// <summary>Called with the constraint itself when it is broken, and when it holds again.</summary>
    Action<ILevelConstraint>? OnStatusChanged { get; set; }

    LevelConstraintConfig.Constraints Constraint { get; }

    void Initialize(ConstraintContext context);

    bool IsFailed();
}
