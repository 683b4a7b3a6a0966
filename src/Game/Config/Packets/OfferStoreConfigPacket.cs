using Game.Models;
using Game.Shop;
using Newtonsoft.Json;
using Varnholt.Tools;

namespace Game.Config;

/// <summary>A lot of the shop.</summary>
public sealed class OfferStoreConfigPacket
{
    public string? purchasedWindow;
    public string? localizedName;
    public PriceConfigPacket? priceConfig;
    public ViewAddressPacket? icon;
    public CurrencyAmount[]? rewards;
    public string? headerColor;
    public string? feature;
}

/// <summary>The two chains of lots that never end.</summary>
public sealed class EndlessOfferConfigPacket
{
    public OfferStoreConfigEntry[]? linear;
    public OfferStoreConfigEntry[]? grid;
}

public sealed class OfferStoreConfigEntry
{
    public PriceConfigPacket? priceConfig;
    public ViewAddressPacket? icon;
    public CurrencyAmount[]? rewards;
}

public sealed class PriceConfigPacket
{
    [JsonConverter(typeof(IntEnumConverter))]
    public PriceKind type;

    /// <summary>The id of a product that is sold for money.</summary>
    public string? inAppAlias;
    public CurrencyAmount? currency;
    public AdsPriceConfig? ads;
}

/// <summary>Marks a price that is paid by watching an advertisement.</summary>
public sealed class AdsPriceConfig;

/// <summary>Where a picture is found.</summary>
public sealed class ViewAddressPacket
{
    public string? address;
}

/// <summary>A product that is sold for money.</summary>
public sealed class InAppConfigPacket
{
    public string? id;

    /// <summary>What the store calls it.</summary>
    public string? inAppId;

    /// <summary>0 for products that are used up, 1 for those that last, 2 for subscriptions.</summary>
    public int productType;
    public string? description;
    public double normalizedEurPrice;
}
