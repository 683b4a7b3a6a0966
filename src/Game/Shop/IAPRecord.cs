using Game.Config;
using Newtonsoft.Json;

namespace Game.Shop;

/// <summary>A product that is sold for money.</summary>
[JsonObject(MemberSerialization.OptIn)]
public sealed class IAPRecord
{
    /// <summary>Takes the place of products that the configuration does not know.</summary>
    public static readonly IAPRecord Empty = new() { StoreInfo = new("-", "NULL", "NULL VALUE", "N/A", 0) };

    public IAPRecord() { }

    public IAPRecord(InAppConfigPacket packet)
    {
        Id = packet.id ?? "";
        StoreProductId = packet.inAppId ?? "";
        ProductType = packet.productType;
        NormalizedEurPrice = packet.normalizedEurPrice;
    }

    /// <summary>The name of the product in prices.</summary>
    [JsonProperty] public string Id { get; private set; } = "";

    /// <summary>The name of the product in the store.</summary>
    [JsonProperty] public string StoreProductId { get; private set; } = "";

    /// <summary>What the player does with the product: he uses it up (0), keeps it (1), or subscribes to it (2).</summary>
    [JsonProperty] public int ProductType { get; private set; }

    [JsonProperty] public double NormalizedEurPrice { get; private set; }

    /// <summary>What the store says about the product; none until it has answered.</summary>
    public StoreProductInfo? StoreInfo { get; set; }
}
