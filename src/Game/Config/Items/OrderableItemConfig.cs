using Engine;

namespace Game.Config;

/// <summary>A dish, a drink, or what is added to one.</summary>
public sealed class OrderableItemConfig : MultiLevelItemConfig<OrderableConfigLevel>, IOrderableItem
{
    [Authored] EatingMode _clientInteraction;

    public EatingMode ClientInteraction => _clientInteraction;

    public int Price => CurrentLevelConfig?.Price ?? 0;
}
