using Game.Config;
using Game.Shop;

namespace Game.Events;

/// <summary>Sells the treasure that lies in a line.</summary>
public sealed class EndlessTreasureLots(EndlessTreasureStepList? list, TradesDB trades)
    : TradeOperator<EndlessTreasureStepConfig>("EndlessTreasure", TreasureLot.Resolve(list?.Steps, trades));

/// <summary>Sells the treasure that winds like a snake.</summary>
public sealed class SnakeTreasureConfig(RewardTierList? list, TradesDB trades)
    : TradeOperator<SnakeRewardConfig>("ETSnake", TreasureLot.Resolve(list?.Descriptors, trades));
