using Game.Config;
using Game.Models;
using Game.Shop;
using Newtonsoft.Json;

namespace Game.Events;

/// <summary>One lot of the treasure that lies along a winding path.</summary>
[JsonObject(MemberSerialization.OptIn)]
public sealed class SnakeRewardConfig
{
    [JsonProperty("step")] readonly OfferStoreConfigEntry _entry;

    [JsonConstructor]
    public SnakeRewardConfig(OfferStoreConfigEntry step) => (_entry, Price) = (step, new(step.priceConfig));

    public string Id { get; set; } = "";

    public OfferPrice Price { get; }

    /// <summary>What the lot holds, as the configuration has it.</summary>
    public IReadOnlyList<CurrencyAmount> ConfiguredRewards => _entry.rewards ?? [];
}
