using Game.Config;
using Newtonsoft.Json;

namespace Game.Events;

/// <summary>A lot of the treasure that lies in a line.</summary>
[method: JsonConstructor]
public sealed class EndlessTreasureStepConfig(OfferStoreConfigEntry step) : TreasureLot(step);
