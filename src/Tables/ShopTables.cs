/*
 * Turns rows of tab-separated tables into the config packets for products, store lots, treasure
 * chains and outfits. The constructor reads products and trades at once and keeps them, while
 * treasures and outfits are read anew with each call. Wrong content does not stop the reading: it
 * is reported through the row or the shared list of mistakes, and a packet is still built, so one
 * run can gather many mistakes. Prices in trades are checked against the products, which therefore
 * have to be read first.
 */
using System.Linq;
using Engine;
using Game.Config;
using Game.Models;
using Game.Shop;

namespace Tables;

/// <summary>Reads the tables of everything that has a price: products.tsv, trades.tsv, events-treasure.tsv and outfits.tsv.</summary>
sealed class ShopTables
{
    /// <summary>
    /// The index in this array is the number written to productType, so the order matters:
    /// "subscription" becomes 2.
    /// </summary>
    static readonly string[] _productTypes = ["consumable", "non-consumable", "subscription"];   // the document has their places

    readonly RewardNames _rewards;
    readonly Mistakes _mistakes;
    /// <summary>
    /// Kept for all stores, so that its mistakes are reported once and not with every call of
    /// ReadStore.
    /// </summary>
    readonly Table _trades;

    public ShopTables(RewardNames rewards, Mistakes mistakes)
    {
        _rewards = rewards;
        _mistakes = mistakes;
        // ReadProducts uses _mistakes, so the fields above must be set before it runs.
        Products = ReadProducts();
        _trades = Table.Read("trades", mistakes);
        // The pair must be unique, not the place alone: each store counts its own places from 1.
        _trades.ExpectUnique("store", "place");
    }

    public InAppConfigPacket[] Products { get; }

    /// <summary>Reads the lots of one store, in the order in which the player sees them.</summary>
    public OfferStoreConfigPacket[] ReadStore(string store)
    {
        var lots = new List<OfferStoreConfigPacket>();
        // Rows keep the order of the table and are not sorted by place. A row out of place is
        // reported but still added, so places 1, 2, 4, 5 give two reports: 3 was due at the 4, and
        // 4 at the 5.
        foreach (var row in _trades.Rows.Where(row => row["store"] == store))
        {
            // Saves know a lot by its place.
            if (row.Int("place") != lots.Count + 1)
                row.Report($"here stands place {lots.Count + 1} of the {store}, not {row["place"]}");
            lots.Add(new()
            {
                priceConfig = Price(row, row["paid_by"]),
                rewards = _rewards.ForShop(row, "rewards"),
                icon = row.Has("icon") ? new() { address = row.Picture("icon") } : null,
                localizedName = row.Has("name") ? row.Text("name") : null,
                purchasedWindow = row.Has("window") ? row.Name<PurchasedWindowKind>("window").ToString() : null,
                headerColor = row.Has("header") ? row.Name<OfferHeaderColor>("header").ToString() : null,
                feature = row.Has("badge") ? row.Name<OfferFeature>("badge").ToString() : null,
            });
        }
        return [.. lots];
    }

    public EndlessOfferConfigPacket ReadTreasures()
    {
        // The lookup keeps the order of rows within a chain, and gives an empty sequence for a
        // chain without rows.
        var steps = Table.Read("events-treasure", _mistakes).Rows.ToLookup(row => row["chain"]);
        // One report for each unknown name is enough, so only its first row is named.
        foreach (var stray in steps.Where(s => s.Key is not ("list" or "snake")))
            stray.First().Report($"there is no chain \"{stray.Key}\", only list and snake");
        return new() { linear = ReadChain(steps["list"]), grid = ReadChain(steps["snake"]) };
    }

    public OutfitConfigPacket ReadOutfits()
    {
        var table = Table.Read("outfits", _mistakes);
        table.ExpectUnique("id");
        return new()
        {
            waiterItems = ReadWardrobe(table, "waiter", "skeletons/waiter"),
            adminItems = ReadWardrobe(table, "admin", "skeletons/administrator"),
        };
    }

    InAppConfigPacket[] ReadProducts()
    {
        var table = Table.Read("products", _mistakes);
        table.ExpectUnique("id");
        table.ExpectUnique("store_id");
        return [.. table.Rows.Select(row => new InAppConfigPacket
        {
            id = row["id"],
            inAppId = row["store_id"],
            productType = ReadType(row),
            description = row["price_text"],
            normalizedEurPrice = row.Number("eur"),
        })];
    }

    static int ReadType(Row row)
    {
        // IndexOf gives -1 for an unknown type. After the report it is raised to 0, which keeps
        // the number a valid index.
        var type = Array.IndexOf(_productTypes, row["type"]);
        if (type < 0)
            row.Report($"type: \"{row["type"]}\" is not consumable, non-consumable or subscription");
        return Math.Max(0, type);
    }

    OfferStoreConfigEntry[] ReadChain(IEnumerable<Row> steps)
    {
        var chain = new List<OfferStoreConfigEntry>();
        foreach (var row in steps)
        {
            if (row.Int("step") != chain.Count + 1)
                row.Report($"here stands step {chain.Count + 1}, not {row["step"]}");
            chain.Add(new() { priceConfig = InCurrency(row), rewards = _rewards.ForShop(row, "rewards") });
        }
        return [.. chain];
    }

    OutfitItemConfigPacket[] ReadWardrobe(Table table, string character, string figure)
    {
        var skins = Assets.Load<FigureData>(figure)!.Skins;
        var rows = table.Rows.Where(row => row["character"] == character).ToArray();
        // Each row in the Skin slot is one colour of skin, and their count sets how long the list
        // of skins of every item should be.
        var colors = rows.Count(row => row["slot"] == nameof(OutfitSlot.Skin));
        return [.. rows.Select(row =>
        {
            var worn = row.Words("skins");
            foreach (var skin in worn)
                if (!skins.Exists(s => s.Name == skin))
                    row.Report($"skins: {figure} has no skin \"{skin}\"{Nearest.Hint(skin, skins.Select(s => s.Name))}");
            // With 4 colours, one name is repeated four times below, and four names are kept as
            // they are. Three names are reported, yet passed on unchanged.
            if (worn.Length != 1 && worn.Length != colors)
                row.Report($"skins: one for all colours of skin, or one for each of the {colors}, not {worn.Length}");
            // The icon is the picture of the first skin named, with an empty address if the figure
            // lacks that skin.
            return new OutfitItemConfigPacket
            {
                id = row["id"],
                isVisible = true,
                isDefault = row.YesOrNo("owned"),
                isEmpty = row["id"].EndsWith("-none", StringComparison.Ordinal),
                slot = row.Name<OutfitSlot>("slot"),
                nameLoc = row.Text("name"),
                iconRef = new() { address = skins.Find(s => s.Name == worn.FirstOrDefault())?.Picture ?? "" },
                skins = worn.Length == 1 ? [.. Enumerable.Repeat(worn[0], colors)] : worn,
                priceConfig = InCurrency(row),
            };
        })];
    }

    /// <summary>Reads the price of a trade. A special trade names its product even when it is paid with crystals.</summary>
    PriceConfigPacket Price(Row row, string paidBy)
    {
        var price = paidBy switch
        {
            "Currency" => InCurrency(row),
            // The price is the number of advertisements.
            "Ads" => new() { type = PriceKind.RewardedAd, currency = InCurrency(row).currency, ads = new() },
            "Product" => new() { type = PriceKind.InAppProduct },
            _ => new(),
        };
        // An unknown word leaves the type unset, which is how it is noticed here.
        if (price.type == PriceKind.Unknown)
            row.Report($"paid_by: \"{paidBy}\" is not Currency, Ads or Product");
        price.inAppAlias = row.Has("product") ? row["product"] : null;
        // A product that is named is checked whatever the payment. One paid as Product needs a
        // name too: without it the alias is null, matches no id and is reported.
        var needsProduct = price.inAppAlias != null || price.type == PriceKind.InAppProduct;
        if (needsProduct && !Array.Exists(Products, p => p.id == price.inAppAlias))
            row.Report($"product: products.tsv has no \"{price.inAppAlias}\"");
        return price;
    }

    /// <summary>
    /// Trades, chains and outfits share this, so all three need the columns "currency" and "price".
    /// </summary>
    static PriceConfigPacket InCurrency(Row row) =>
        new() { type = PriceKind.Currency, currency = new CurrencyAmount(row.Currency("currency"), row.Int("price")) };
}
