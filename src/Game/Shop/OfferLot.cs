using System.Linq;
using Engine;
using Game.Config;
using Game.Models;
using Game.Progression;
using Newtonsoft.Json;

namespace Game.Shop;

/// <summary>A lot that the shop sells.</summary>
[JsonObject(MemberSerialization.OptIn)]
public sealed class OfferLot : ITradeLot
{
    [JsonProperty("lot")] readonly OfferStoreConfigPacket _packet;

    [JsonConstructor]
    public OfferLot(OfferStoreConfigPacket lot)
    {
        _packet = lot;
        Price = new(lot.priceConfig);
        PurchasedWindow = Named<PurchasedWindowKind>(lot.purchasedWindow);
        HeaderColor = Named<OfferHeaderColor>(lot.headerColor);
        Feature = Named<OfferFeature>(lot.feature);
    }

    public string Id { get; set; } = "";

    public OfferPrice Price { get; }

    public IReadOnlyList<RewardAmount> Rewards { get; private set; } = [];

    public PurchasedWindowKind PurchasedWindow { get; }

    public AssetReference<Sprite> Icon => new(_packet.icon?.address ?? "");

    /// <summary>The key of the text with the lot's name. Empty when it has none.</summary>
    public string LocalizedName => _packet.localizedName ?? "";

    public OfferHeaderColor HeaderColor { get; }

    public OfferFeature Feature { get; }

    /// <summary>What the lot holds, by the names of the configuration.</summary>
    public IReadOnlyList<CurrencyAmount> PacketRewards => _packet.rewards ?? [];

    /// <summary>Finds the product and the rewards that the configuration calls by name.</summary>
    public void ResolveTrades(TradesDB trades)
    {
        Price.ResolveTrades(trades);
        Rewards = [.. PacketRewards.Select(trades.ToReward)];
    }

    /// <summary>The value with this name; the value 0 when there is none.</summary>
    static T Named<T>(string? name) where T : struct, Enum =>
        Enum.TryParse<T>(name, ignoreCase: true, out var value) && Enum.IsDefined(value) ? value : default;
}

/// <summary>What shows the player what he has bought.</summary>
public enum PurchasedWindowKind
{
    Unknown = 0,
    InfoWindow = 1,
    RewardsWindow = 2,
}

/// <summary>The colour behind the name of a lot.</summary>
public enum OfferHeaderColor
{
    Blue = 0,
    Purple = 1,
}

/// <summary>The ribbon on a lot.</summary>
public enum OfferFeature
{
    None = 0,
    BestPrice = 1,
    MostPopular = 2,
}
