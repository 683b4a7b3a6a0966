using System.IO;
using System.Linq;
using Engine;
using Game.Config;
using Game.Events;
using Game.Models;
using Game.Progression;
using Newtonsoft.Json;

namespace Game.Shop;

/// <summary>Lots that belong to a feature of their own. Each is named like its product.</summary>
public enum TradeKind
{
    VIP = 0,
    PiggyBank = 1,
    NoAdsPlan = 2,
    PremiumPlan = 3,
}

/// <summary>
/// Every lot of the game, whoever sells it. Every configuration makes all of them anew: whoever keeps a lot longer has an old one.
/// </summary>
public sealed class TradesDB
{
    /// <summary>Made by the build, like the configuration, but not of it: no server changes what these lots are.</summary>
    public const string SpecialLotsFile = "built/special-trades.json";

    static OfferStoreConfigPacket[]? _specialLots;

    readonly Dictionary<string, ITradeLot> _lots = [];

    public TradesDB(RewardsDB rewards) => (Rewards, EndlessTreasure, EndlessTreasure_Snake) = (rewards, new(null, this), new(null, this));

    public RewardsDB Rewards { get; }

    public IAPRecordIndex IAPs { get; private set; } = new(null);

    public TradeOperator<OfferLot> Offers { get; private set; } = new("OfferStore", []);

    public EndlessTreasureLots EndlessTreasure { get; private set; }

    public SnakeTreasureConfig EndlessTreasure_Snake { get; private set; }

    public TradeOperator<OfferLot> SpecialStore { get; private set; } = new("SpecialItems", []);

    public TradeOperator<OutfitItem> WaiterOutfit { get; private set; } = new("WaiterOutfit", []);

    public TradeOperator<OutfitItem> AdminOutfit { get; private set; } = new("AdminOutfit", []);

    public IReadOnlyList<ITradeOperator> Operators { get; private set; } = [];

    public IReadOnlyDictionary<string, ITradeLot> Lots => _lots;

    public void ApplyGameConfig(GameConfig config)
    {
        IAPs = new(config.IAPsRecord);
        foreach (var product in IAPs.Records)
            product.StoreInfo = PurchaseContext.Store.GetInfo(product);
        Offers = new("OfferStore", Resolve(config.OffersRecord?.Lots ?? []));
        (EndlessTreasure, EndlessTreasure_Snake) = (new(config.EndlessTreasuresRecord, this), new(config.EndlessTreasures_SnakeRecord, this));
        SpecialStore = new("SpecialItems", Resolve((_specialLots ??= ReadSpecialLots()).Select(static packet => new OfferLot(packet))));
        (WaiterOutfit, AdminOutfit) = (Sell("WaiterOutfit", config.WaiterOutfit), Sell("AdminOutfit", config.AdminOutfit));
        Operators = [Offers, EndlessTreasure, EndlessTreasure_Snake, SpecialStore, WaiterOutfit, AdminOutfit];
        _lots.Clear();
        foreach (var source in Operators)
            Name(source);
    }

    /// <summary>Nothing when nobody sells it.</summary>
    public ITradeLot? GetSpecialLot(TradeKind kind) => SpecialStore.Items.FirstOrDefault(lot => lot.Price.Record.Id == kind.ToString());

    /// <summary>What belongs to a product that was paid for.</summary>
    public IReadOnlyList<RewardAmount> RewardsByStoreId(string storeProductId) =>
        Operators.Select(source => source.RewardsByStoreId(storeProductId)).FirstOrDefault(static rewards => rewards != null) ?? [];

    /// <summary>What a table calls by a currency is the reward of the same name.</summary>
    public RewardAmount ToReward(CurrencyAmount amount) => new(Rewards.GetCurrencyReward(amount.Currency), new(amount.Amount));

    TradeOperator<OutfitItem> Sell(string name, OutfitCatalog? wardrobe)
    {
        wardrobe?.LinkPrices(this);
        return new(name, wardrobe?.AllItems ?? []);
    }

    IEnumerable<OfferLot> Resolve(IEnumerable<OfferLot> lots)
    {
        foreach (var lot in lots)
        {
            lot.ResolveTrades(this);
            yield return lot;
        }
    }

    /// <summary>Lots count by their places, also those that have a name already. What the player has stored about them needs them to stay.</summary>
    void Name(ITradeOperator source)
    {
        var place = 0;
        foreach (var lot in source.Lots)
        {
            place++;
            if (string.IsNullOrEmpty(lot.Id))
                lot.Id = lot.Price.Record.Id == "" ? $"{source.Name}.{place}" : $"{source.Name}.{place}/{lot.Price.Record.Id}";
            _lots[lot.Id] = lot;
        }
    }

    static OfferStoreConfigPacket[] ReadSpecialLots() =>
        JsonConvert.DeserializeObject<OfferStoreConfigPacket[]>(File.ReadAllText(DataFolders.ContentFile(SpecialLotsFile))) ?? [];
}
