using Engine;

namespace Game.Config;

/// <summary>A dish, a drink, or an ingredient.</summary>
public sealed class OrderableItemConfig : MultiLevelItemConfig<OrderableConfigLevel>, IOrderableItem
{
    [Authored] EatingMode _clientInteraction;

    public EatingMode ClientInteraction => _clientInteraction;

    public int Price => CurrentLevelConfig?.Price ?? 0;
}
