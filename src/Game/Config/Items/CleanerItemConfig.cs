namespace Game.Config;

/// <summary>What tables are cleaned with.</summary>
public sealed class CleanerItemConfig : MultiLevelItemConfig<CleanerConfigLevel>
{
    public double CleanDuration => CurrentLevelConfig?.CleanDuration ?? 0;
}
