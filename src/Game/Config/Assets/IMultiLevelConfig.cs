namespace Game.Config;

/// <summary>Equipment or an item that upgrades make better, level by level.</summary>
public interface IMultiLevelConfig
{
    /// <summary>The level at an index, or the nearest one. Null when there are no levels at all.</summary>
    IEquipmentLevel? GetLevelConfig(int index);

    int LevelsCount { get; }

    void SetActiveLevel(int level);

    int ActiveLevel { get; }

    IEquipmentLevel? CurrentLevelConfig { get; }
}
