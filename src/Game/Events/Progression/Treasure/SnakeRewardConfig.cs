using Game.Config;
using Newtonsoft.Json;

namespace Game.Events;

/// <summary>A lot of the treasure that winds like a snake.</summary>
[method: JsonConstructor]
public sealed class SnakeRewardConfig(OfferStoreConfigEntry step) : TreasureLot(step);
