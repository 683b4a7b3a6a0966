using System.Globalization;
using Engine;
using Game.Models;
using Game.Progression;
using Services.Ads;
using SVCore;

namespace Game.Shop;

/// <summary>Something that the player can buy or claim: it has a price, and it holds rewards.</summary>
public interface ITradeLot
{
    /// <summary>The name of the lot in saves. A lot without one gets it from the <see cref="TradesDB"/>.</summary>
    string Id { get; set; }

    IReadOnlyList<RewardAmount> Rewards { get; }

    OfferPrice Price { get; }
}

/// <summary>What all lots can say about their price.</summary>
public static class TradeLotExtensions
{
    /// <summary>True when the player pays for the lot with money or currency.</summary>
    public static bool IsPaid(this ITradeLot lot) => lot.Price is { Kind: PriceKind.InAppProduct or PriceKind.Currency, IsFree: false };

    public static string PriceText(this ITradeLot lot) => lot.Price switch
    {
        { Kind: PriceKind.Currency, IsFree: false } => lot.Price.AmountValue.ToString(CultureInfo.InvariantCulture),
        { Kind: PriceKind.Currency } => LocKeys.Common.CoreGenericReceive.Localize(),
        { Kind: PriceKind.InAppProduct } => ProductPriceText.Text(lot.Price.Record),
        { Kind: PriceKind.RewardedAd } => (AdsManager.Instance.IsFreeAds ? LocKeys.Common.Free : LocKeys.Common.CoreGenericAds).Localize(),
        { Kind: PriceKind.Free } => LocKeys.Common.Free.Localize(),
        _ => LocKeys.Common.CoreGenericError.Localize(),
    };

    /// <summary>The picture of the currency that the lot costs; none for all other prices.</summary>
    public static Sprite? PriceIcon(this ITradeLot lot, CurrencyModel currencies) =>
        lot.Price is { Kind: PriceKind.Currency, IsFree: false } ? currencies.GetIcon(lot.Price.CurrencyType) : null;

    public static bool CanAfford(this ITradeLot lot) => lot.Price.IsFree
        || (lot.Price.Kind == PriceKind.Currency && CoreHub.Models.Get<CurrencyModel>().Has(lot.Price.Amount));
}
