using Game.Config;

namespace Game.Clients;

public static class LevelConstraintConfigHelper
{
    /// <inheritdoc cref="LevelConstraintFactory.Get"/>
    public static ILevelConstraint? Construct(this LevelConstraintConfig.Constraints constraint) => LevelConstraintFactory.Get(constraint);
}
