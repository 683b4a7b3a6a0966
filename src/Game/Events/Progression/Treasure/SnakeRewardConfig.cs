using Game.Config;
using Newtonsoft.Json;

namespace Game.Events;

/// <summary>One lot of the treasure that lies along a winding path.</summary>
[method: JsonConstructor]
public sealed class SnakeRewardConfig(OfferStoreConfigEntry step) : TreasureLot(step);
