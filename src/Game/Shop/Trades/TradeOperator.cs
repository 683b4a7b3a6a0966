using System.Linq;
using Game.Progression;

namespace Game.Shop;

/// <summary>A source of lots, such as the shop or an event.</summary>
public interface ITradeOperator
{
    /// <summary>The name of the source. Lots without an id are called by it and their place.</summary>
    string Name { get; }

    IReadOnlyList<ITradeLot> Lots { get; }
}

/// <inheritdoc cref="ITradeOperator"/>
public class TradeOperator<T>(string name, IEnumerable<T> lots) : ITradeOperator where T : ITradeLot
{
    public string Name { get; } = name;

    public IReadOnlyList<T> Items { get; } = [.. lots];

    IReadOnlyList<ITradeLot> ITradeOperator.Lots => [.. Items.Cast<ITradeLot>()];
}

public static class TradeOperatorExtensions
{
    /// <summary>What the first lot holds that is sold as this product; null when there is none.</summary>
    public static IReadOnlyList<RewardAmount>? RewardsByStoreId(this ITradeOperator source, string storeProductId) =>
        source.Lots.FirstOrDefault(lot => lot.Price.Record.StoreProductId == storeProductId)?.Rewards;
}
