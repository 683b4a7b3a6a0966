using System.IO;
using System.Linq;
using Engine;
using Game.Config;
using Game.Events;
using Game.Models;
using Game.Progression;
using Newtonsoft.Json;

namespace Game.Shop;

/// <summary>The lots that belong to a feature of their own. Each has the name of its product.</summary>
public enum TradeKind
{
    VIP = 0,
    PiggyBank = 1,
    NoAdsPlan = 2,
    PremiumPlan = 3,
}

/// <summary>
/// Every lot of the game, whoever sells it. Each new configuration makes all lots anew, so ask for a lot whenever it is needed.
/// </summary>
public sealed class TradesDB
{
    /// <summary>The file with the lots of <see cref="TradeKind"/>. The build makes it, and no server changes what is in it.</summary>
    public const string SpecialLotsFile = "built/special-trades.json";

    static OfferStoreConfigPacket[]? _specialLots;

    readonly Dictionary<string, ITradeLot> _lots = [];

    public TradesDB(RewardsDB rewards)
    {
        Rewards = rewards;
        EndlessTreasure = new(null, this);
        EndlessTreasure_Snake = new(null, this);
    }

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
        AskStore();
        Offers = new("OfferStore", Resolve(config.OffersRecord?.Lots ?? []));
        EndlessTreasure = new(config.EndlessTreasuresRecord, this);
        EndlessTreasure_Snake = new(config.EndlessTreasures_SnakeRecord, this);
        _specialLots ??= ReadSpecialLots();
        SpecialStore = new("SpecialItems", Resolve(_specialLots.Select(static packet => new OfferLot(packet))));
        WaiterOutfit = Sell("WaiterOutfit", config.WaiterOutfit);
        AdminOutfit = Sell("AdminOutfit", config.AdminOutfit);
        Operators = [Offers, EndlessTreasure, EndlessTreasure_Snake, SpecialStore, WaiterOutfit, AdminOutfit];
        _lots.Clear();
        foreach (var source in Operators)
            Name(source);
    }

    /// <summary>Takes over what the store says about its products, in the player's language.</summary>
    public void AskStore()
    {
        foreach (var product in IAPs.Records)
            product.StoreInfo = PurchaseContext.Store.GetInfo(product);
    }

    /// <summary>The lot that belongs to a feature; none when nobody sells it.</summary>
    public ITradeLot? GetSpecialLot(TradeKind kind) => SpecialStore.Items.FirstOrDefault(lot => lot.Price.Record.Id == kind.ToString());

    /// <summary>What belongs to a product that was paid for.</summary>
    public IReadOnlyList<RewardAmount> RewardsByStoreId(string storeProductId) =>
        Operators.Select(source => source.RewardsByStoreId(storeProductId)).FirstOrDefault(static rewards => rewards != null) ?? [];

    /// <summary>The reward with the name of the currency, which is what tables mean by it.</summary>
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

    /// <summary>Gives names to the lots that have none. They have to stay the same, for the player's save knows lots by them.</summary>
    void Name(ITradeOperator source)
    {
        var place = 0;
        foreach (var lot in source.Lots)
        {
            place++;   // also for lots that have a name already
            if (string.IsNullOrEmpty(lot.Id))
                lot.Id = NameOf(source, place, lot.Price.Record.Id);
            _lots[lot.Id] = lot;
        }
    }

    static string NameOf(ITradeOperator source, int place, string product) =>
        product == "" ? $"{source.Name}.{place}" : $"{source.Name}.{place}/{product}";

    static OfferStoreConfigPacket[] ReadSpecialLots() =>
        JsonConvert.DeserializeObject<OfferStoreConfigPacket[]>(File.ReadAllText(DataFolders.ContentFile(SpecialLotsFile))) ?? [];
}
