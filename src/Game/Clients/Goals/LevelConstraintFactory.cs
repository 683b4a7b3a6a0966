using Game.Config;

namespace Game.Clients;

/// <inheritdoc cref="LevelTargetFactory"/>
public static class LevelConstraintFactory
{
    public static ILevelConstraint? Get(LevelConstraintConfig.Constraints kind) => kind switch
    {
        LevelConstraintConfig.Constraints.DropNotAllowed => new LevelConstraintDropNotAllowed(),
        LevelConstraintConfig.Constraints.MissOrderNotAllowed => new LevelConstraintMissOrderNotAllowed(),
        LevelConstraintConfig.Constraints.FliesNotAllowed => new LevelConstraintFliesNotAllowed(),
        _ => null,
    };
}
