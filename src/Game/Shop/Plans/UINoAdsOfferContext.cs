using Binding;
using Engine;
using Game.Config;
using Game.Models;
using Game.Ui;
using Game.World;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Shop;

/// <summary>
/// The plans side by side: the one that everybody has, and the quieter ones. To stay with the first is as good an answer as the others.
/// </summary>
public sealed class UINoAdsOfferContext : ReturningContext
{
    [InjectMark] readonly BurstParticlesController _bursts = null!;
    [InjectMark] readonly CurrencyModel _purse = null!;
    [InjectMark] readonly MonetizationPlanContext _plans = null!;
    [InjectMark] readonly PurchaseContext _purchases = null!;

    readonly LongProperty _premiumCurrencyAmount = new();
    readonly StringProperty _noAdsPrice = new(""), _premiumPrice = new("");
    readonly BoolProperty _hasInterstitials = new();
    readonly CommandProperty _selectFreeOption = new(), _selectNoAdsOption = new(), _selectPremiumOption = new();

    public void PurchasePlan(MonetizationPlan plan)
    {
        if (IsStatesBusy)
            return;
        if (MonetizationPlanContext.GetOfferLot(plan) is { } lot)
            _purchases.BuyAndRedeem(lot, GenericOperationSource.NoAdsOffer, _ => Finish(plan));
        else
            Back();
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        _selectFreeOption.Subscribe(_ => PurchasePlan(MonetizationPlan.Free)).AddTo(OnDeactivateDisposables);
        _selectNoAdsOption.Subscribe(_ => PurchasePlan(MonetizationPlan.NoAds)).AddTo(OnDeactivateDisposables);
        _selectPremiumOption.Subscribe(_ => PurchasePlan(MonetizationPlan.Premium)).AddTo(OnDeactivateDisposables);
        _hasInterstitials.Value = MonetizationPlanContext.HasInterstitials;
        _premiumCurrencyAmount.Value = _plans.GetExtraReward.Amount.Value;
        _noAdsPrice.Value = PriceOf(MonetizationPlan.NoAds);
        _premiumPrice.Value = PriceOf(MonetizationPlan.Premium);
    }

    static string PriceOf(MonetizationPlan plan) => MonetizationPlanContext.GetOfferLot(plan)?.PriceText() ?? "";

    void Finish(MonetizationPlan plan)
    {
        CoreHub.SoundController.PlayUISound(UISoundType.Pay);
        if (plan == MonetizationPlan.Premium)
            GiveExtraReward();
        if (IsActivated)
            Back();   // the store may have taken its time
    }

    void GiveExtraReward()
    {
        var before = _purse.GetBalance(CurrencyTypeEnum.Soft);
        _plans.GetExtraReward.Redeem(GenericOperationSource.NoAdsOffer);
        var coins = new ParticleLaunchData(CurrencyTypeEnum.Soft, before, _purse.GetBalance(CurrencyTypeEnum.Soft));
        var middle = CoreHub.FloatingHintManager.ViewportToScreen(new(0.5f, 0.5f, 0));
        _bursts.LaunchOperationBurstAsync(_bursts.CreateOperationFromScreenPosition(coins, middle, 0)).Forget();
    }
}
