using Game.Config;
using Newtonsoft.Json;

namespace Game.Shop;

/// <summary>A product that is sold for money.</summary>
[JsonObject(MemberSerialization.OptIn)]
public sealed class IAPRecord
{
    /// <summary>For products that nobody knows.</summary>
    public static readonly IAPRecord Empty = new() { StoreInfo = new("-", "NULL", "NULL VALUE", "N/A", 0) };

    public IAPRecord() { }

    public IAPRecord(InAppConfigPacket packet) =>
        (Id, StoreProductId, ProductType, NormalizedEurPrice) = (packet.id ?? "", packet.inAppId ?? "", packet.productType, packet.normalizedEurPrice);

    /// <summary>By which prices name it.</summary>
    [JsonProperty] public string Id { get; private set; } = "";

    [JsonProperty] public string StoreProductId { get; private set; } = "";

    /// <summary>Used up 0, kept 1, subscribed to 2.</summary>
    [JsonProperty] public int ProductType { get; private set; }

    [JsonProperty] public double NormalizedEurPrice { get; private set; }

    /// <summary>None until the store has answered.</summary>
    public StoreProductInfo? StoreInfo { get; set; }
}
