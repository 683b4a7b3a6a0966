using System.Linq;
using Engine;
using Game.Config;
using Game.Level;
using Game.Models;
using Game.Progression;
using Services.Ads;
using SVCore;
using Varnholt.Tools;

namespace Game.Shop;

/// <summary>The one way to buy something: the price is taken, then the player gets what the lot holds.</summary>
public sealed class PurchaseContext : BaseDataContext
{
    [InjectMark] readonly AdsManager _ads = null!;
    [InjectMark] readonly CurrencyModel _currencies = null!;
    [InjectMark] readonly DatabasesContext _databases = null!;
    [InjectMark] readonly GameEvents _events = null!;
    [InjectMark] readonly ShopModel _shop = null!;

    const string AdPlacement = "shop";

    /// <summary>How a purchase has ended.</summary>
    public enum BuyRequestFailedReasonEnum
    {
        Unknown = 0,
        Success = 1,
        NotEnough = 2,
        UnknownError = 3,
    }

    readonly Emitter<ProductPurchase> _productsBought = new();

    /// <summary>Told of every product that was bought for money.</summary>
    public IObservable<ProductPurchase> ProductsBought => _productsBought;

    /// <summary>The store that takes the player's money. Other platforms bring their own.</summary>
    public static IProductStore Store { get; set; } = new TestStore();

    /// <summary>Takes coins or another currency, and tells the analytics what for. With too little the player is led to the shop.</summary>
    /// <param name="item">The name that the analytics know; null when they are not to be told.</param>
    /// <param name="pauseGame">The game stands still while the player is in the shop.</param>
    public bool TryPay(CurrencyAmount price, GenericOperationSource source, string? item, int count = 1, bool pauseGame = false)
    {
        if (TryTake(price, source, item, count))
            return true;
        LeadToShop(price, pauseGame);
        return false;
    }

    /// <summary>Leads a player to the shop who has too little for a price. From there he comes back to where he was.</summary>
    public void LeadToShop(CurrencyAmount price, bool pauseGame = false) =>
        new NotEnoughCurrencyHandler(CoreHub.States, pauseGame).Handle(price);

    /// <summary>Sells a lot. A player who has too little for it is led to the shop, unless he is buying there.</summary>
    /// <param name="success">Gets what the player has got.</param>
    public void BuyAndRedeem(
        ITradeLot lot, GenericOperationSource source, Action<IReadOnlyList<RewardAmount.ResolvedReward>>? success = null,
        Action<BuyRequestFailedReasonEnum>? failure = null) => BuyAsync(lot, source, success, failure).Forget();

    public List<RewardAmount.ResolvedReward> RedeemRewards(IReadOnlyList<RewardAmount> rewards, GenericOperationSource source)
    {
        var resolved = rewards.Resolve();
        resolved.Redeem(source);
        return resolved;
    }

    async Task BuyAsync(ITradeLot lot, GenericOperationSource source, Action<IReadOnlyList<RewardAmount.ResolvedReward>>? success,
        Action<BuyRequestFailedReasonEnum>? failure)
    {
        var isProduct = lot.Price.Kind == PriceKind.InAppProduct;
        var rewards = isProduct ? _databases.TradesDB.RewardsByStoreId(lot.Price.Record.StoreProductId) : lot.Rewards;
        if (rewards.Count == 0 || rewards.Any(static reward => reward.Reward == null))
        {
            Prod.LogError($"The lot {lot.Id} holds nothing that can be given, and is not sold.", this);
            failure?.Invoke(BuyRequestFailedReasonEnum.UnknownError);
            return;
        }
        var outcome = await Pay(lot, source);
        if (outcome != BuyRequestFailedReasonEnum.Success)
        {
            failure?.Invoke(outcome);
            if (outcome == BuyRequestFailedReasonEnum.NotEnough && source != GenericOperationSource.InAppShop)
                LeadToShop(lot.Price.Amount);
            return;
        }
        var bought = RedeemRewards(rewards, isProduct ? GenericOperationSource.InApp : source);
        success?.Invoke(bought);
    }

    bool TryTake(CurrencyAmount price, GenericOperationSource source, string? item, int count)
    {
        if (!_currencies.TrySpend(price, source))
            return false;
        if (item != null)
            _events.OnVirtualCurrencyPurchase.Invoke(new(item, count, price));
        return true;
    }

    async Task<BuyRequestFailedReasonEnum> Pay(ITradeLot lot, GenericOperationSource source)
    {
        switch (lot.Price.Kind)
        {
            case PriceKind.Free:
                return BuyRequestFailedReasonEnum.Success;
            case PriceKind.Currency:
                return TryTake(lot.Price.Amount, source, lot.Id, count: 1)
                    ? BuyRequestFailedReasonEnum.Success
                    : BuyRequestFailedReasonEnum.NotEnough;
            case PriceKind.InAppProduct:
                if (await Store.BuyAsync(lot.Price.Record) is not { } receipt)
                    return BuyRequestFailedReasonEnum.UnknownError;
                _shop.CountPurchase();
                _productsBought.OnNext(new(lot.Price.Record.StoreProductId, lot.Price.Record.StoreInfo, receipt));
                return BuyRequestFailedReasonEnum.Success;
            case PriceKind.RewardedAd:
                if (!(await _ads.ShowRewardedVideo(AdPlacement)).IsSuccess)
                    return BuyRequestFailedReasonEnum.UnknownError;
                _shop.RegisterAdView(lot.Id);
                return BuyRequestFailedReasonEnum.Success;
            default:
                return BuyRequestFailedReasonEnum.UnknownError;
        }
    }
}
