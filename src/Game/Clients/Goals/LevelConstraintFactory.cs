using Game.Config;

namespace Game.Clients;

public static class LevelConstraintFactory
{
    /// <summary>Makes a rule of a level. Null for a kind that does not exist.</summary>
    public static ILevelConstraint? Get(LevelConstraintConfig.Constraints kind) => kind switch
    {
        LevelConstraintConfig.Constraints.DropNotAllowed => new LevelConstraintDropNotAllowed(),
        LevelConstraintConfig.Constraints.MissOrderNotAllowed => new LevelConstraintMissOrderNotAllowed(),
        LevelConstraintConfig.Constraints.FliesNotAllowed => new LevelConstraintFliesNotAllowed(),
        _ => null,
    };
}
