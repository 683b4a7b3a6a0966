using Game.Config;
using Game.Models;
using Game.Shop;
using Newtonsoft.Json;

namespace Game.Events;

/// <summary>One lot of the treasure that lies in a line.</summary>
[JsonObject(MemberSerialization.OptIn)]
public sealed class EndlessTreasureStepConfig
{
    [JsonProperty("step")] readonly OfferStoreConfigEntry _entry;

    [JsonConstructor]
    public EndlessTreasureStepConfig(OfferStoreConfigEntry step) => (_entry, Price) = (step, new(step.priceConfig));

    public string Id { get; set; } = "";

    public OfferPrice Price { get; }

    /// <summary>What the lot holds, as the configuration has it.</summary>
    public IReadOnlyList<CurrencyAmount> ConfiguredRewards => _entry.rewards ?? [];
}
