using Game.Config;
using Game.Models;
using Newtonsoft.Json;

namespace Game.Shop;

/// <summary>What a lot costs.</summary>
[JsonObject(MemberSerialization.OptIn)]
public sealed class OfferPrice
{
    [JsonProperty("price")] readonly PriceConfigPacket _packet;

    [JsonConstructor]
    public OfferPrice(PriceConfigPacket? price) => _packet = price ?? new();

    public PriceKind Kind => _packet.type;

    /// <summary>The id of a product that is sold for money; empty for all other prices.</summary>
    public string InAppAlias => _packet.inAppAlias ?? "";

    /// <summary>The product of <see cref="InAppAlias"/>, never nothing.</summary>
    public IAPRecord Record { get; private set; } = IAPRecord.Empty;

    public void ResolveTrades(TradesDB trades) => Record = trades.IAPs.GetRecord(InAppAlias);

    public CurrencyAmount Amount => _packet.currency ?? default;

    public CurrencyTypeEnum CurrencyType => Amount.Currency;

    public int AmountValue => Amount.Amount;

    /// <summary>True when the player pays nothing and watches no advertisement.</summary>
    public bool IsFree => Kind == PriceKind.Free || (Kind == PriceKind.Currency && AmountValue <= 0);

    public AdsPriceConfig? AdsPrice => _packet.ads;
}
