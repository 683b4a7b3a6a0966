namespace Game.Config;

/// <summary>Equipment or an item that upgrades lead from level to level.</summary>
public interface IMultiLevelConfig
{
    /// <summary>The level at an index, or the nearest there is; none when there are no levels.</summary>
    IEquipmentLevel? GetLevelConfig(int index);

    int LevelsCount { get; }

    void SetActiveLevel(int level);

    int ActiveLevel { get; }

    IEquipmentLevel? CurrentLevelConfig { get; }
}
