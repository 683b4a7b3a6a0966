using System.Globalization;
using Binding;
using Engine;
using Game.Models;
using Game.Progression;
using Game.Shop;
using Game.Ui;
using Game.World;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Events;

/// <summary>Shows how full the piggy bank is, and sells what is in it.</summary>
public sealed class UIPiggyBankContext : ReturningContext
{
    [InjectMark] readonly CharacterHintContext _hints = null!;
    [InjectMark] readonly CurrencyModel _currencies = null!;
    [InjectMark] readonly PiggyBankModel _model = null!;
    [InjectMark] readonly PurchaseContext _purchases = null!;
    [InjectMark] readonly RestaurantContext _restaurant = null!;

    const float LabelHideDistance = 0.25f;   // of the bar; closer together texts would touch

    [Authored] LocalizedString _readyDescription, _notReadyDescription;

    /// <summary>How much of the bar is filled while the piggy bank is empty.</summary>
    [Authored] float _minProgress;

    readonly BoolProperty _isReadyToPurchase = new(), _minLabelVisible = new(), _maxLabelVisible = new(true);
    readonly LocalizedStringProperty _description = new();
    readonly StringProperty _firstTier = new(""), _max = new(""), _amount = new("0"), _price = new("");
    readonly FloatProperty _progress = new();
    readonly IntProperty _restaurantIndex = new(1);
    readonly ListProperty<PiggyBankTierElement> _profitTiers = new();
    readonly SpriteProperty _priceIcon = new();
    readonly TransformProperty _buyButtonTransform = new();
    bool _isBuying;

    /// <summary>A mark on the bar.</summary>
    public sealed class PiggyBankTierElement : BaseListElementData
    {
        readonly StringProperty _amount = new("");
        readonly FloatProperty _position = new();
        readonly BoolProperty _isReached = new(), _isLabelVisible = new();

        public PiggyBankTierElement() { }

        public PiggyBankTierElement(int amount, float position)
        {
            Amount = amount;
            _amount.Value = Text(amount);
            _position.Value = position;
        }

        public int Amount { get; }

        public void SetReached(bool isReached) => _isReached.Value = isReached;

        public void SetLabelVisible(bool isVisible) => _isLabelVisible.Value = isVisible;
    }

    public void Help()
    {
        if (!IsStatesBusy)
            OpenState<PiggyBankHelpState>();
    }

    public void BuyRequest()
    {
        if (IsStatesBusy || _isBuying || _model.FindLot() is not { } lot)
            return;
        if (!_model.CanBuy)
        {
            var place = ScreenPoints.Of(_buyButtonTransform.Value ?? Transform);
            var text = LocKeys.UI.WindowPiggyBankNotEnoughMsg.Localize();
            UIGenericInfoPopupContext.Show(PopupRequest.CreateTextHint(place, PopupOrientation.Above, text));
            return;
        }
        _isBuying = true;   // a store may take its time, and there is only one piggy bank to sell
        _purchases.BuyAndRedeem(lot, GenericOperationSource.PiggyBank, rewards =>
        {
            _isBuying = false;
            ShowRewards(rewards);
        }, _ => _isBuying = false);
    }

    static void ShowRewards(IReadOnlyList<RewardAmount.ResolvedReward> rewards)
    {
        if (rewards.Count == 0)
            return;
        CoreHub.SoundController.PlayUISound(UISoundType.Pay);
        RewardState.Show(new(RewardState.MakeEntries(rewards), RewardSource.Golden));
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        if (_model.FindLot() is not { } lot)
            return;
        _priceIcon.Value = lot.PriceIcon(_currencies);
        _price.Value = lot.PriceText();
        _restaurantIndex.Value = Math.Max(1, _restaurant.Number);
        _max.Value = Text(_model.Max);
        _firstTier.Value = Text(_model.Min);
        _profitTiers.Clear();
        _profitTiers.Add(new(_model.Min, GetProgress(_model.Min)));
        _model.Stored.Subscribe(ShowCoins).AddTo(OnDeactivateDisposables);
        var advice = _model.CanBuy ? LocKeys.UI.WindowPiggyBankReadyDialog : LocKeys.UI.WindowPiggyBankNotReadyDialog;
        _hints.ShowHint(new(advice.ToLocalizedString())).AddTo(OnBeforeDeactivateDisposables);
    }

    void ShowCoins(int coins)
    {
        _amount.Value = Text(coins);
        _isReadyToPurchase.Value = _model.CanBuy;
        _description.Value = _model.CanBuy ? _readyDescription : _notReadyDescription;
        var filled = GetProgress(coins);
        _progress.Value = Math.Max(_minProgress, filled);
        _maxLabelVisible.Value = filled < 1 - LabelHideDistance;
        foreach (var tier in _profitTiers)
        {
            var mark = GetProgress(tier.Amount);
            tier.SetReached(filled > mark);
            tier.SetLabelVisible(mark - filled > LabelHideDistance);
        }
    }

    float GetProgress(int coins) => _model.Max <= 0 ? 0 : Math.Clamp(coins / (float)_model.Max, 0, 1);

    static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);
}
