namespace Game.Config;

/// <summary>The fuel that keeps the fireplace burning.</summary>
public sealed class FuelItemConfig : MultiLevelItemConfig<FuelConfigLevel>
{
    public double WorkDuration => CurrentLevelConfig?.WorkDuration ?? 0;
}
