using System.Linq;
using Game.Config;
using Game.Models;
using Game.Progression;
using Game.Shop;
using Newtonsoft.Json;

namespace Game.Events;

/// <summary>A lot of a treasure. When the player has taken it, he comes to the next one.</summary>
[JsonObject(MemberSerialization.OptIn)]
public abstract class TreasureLot(OfferStoreConfigEntry step) : ITradeLot
{
    [JsonProperty("step")] readonly OfferStoreConfigEntry _entry = step;

    public string Id { get; set; } = "";

    public OfferPrice Price { get; } = new(step.priceConfig);

    public IReadOnlyList<RewardAmount> Rewards { get; private set; } = [];

    /// <summary>What the lot holds, by the names of the configuration.</summary>
    public IReadOnlyList<CurrencyAmount> ConfiguredRewards => _entry.rewards ?? [];

    /// <summary>Finds the product and the rewards that the configuration calls by name.</summary>
    public void ResolveTrades(TradesDB trades)
    {
        Price.ResolveTrades(trades);
        Rewards = [.. ConfiguredRewards.Select(trades.ToReward)];
    }

    internal static IEnumerable<T> Resolve<T>(IReadOnlyList<T>? lots, TradesDB trades) where T : TreasureLot
    {
        foreach (var lot in lots ?? [])
        {
            lot.ResolveTrades(trades);
            yield return lot;
        }
    }
}
