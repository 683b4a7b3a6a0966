namespace Game.Config;

/// <summary>What keeps the heater going.</summary>
public sealed class FuelItemConfig : MultiLevelItemConfig<FuelConfigLevel>
{
    public double WorkDuration => CurrentLevelConfig?.WorkDuration ?? 0;
}
