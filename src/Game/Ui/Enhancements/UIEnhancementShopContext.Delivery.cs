using Engine;
using Game.Config;
using Game.Models;
using Game.Progression;
using Game.Shop;
using Services.Ads;
using SVCore;
using Varnholt.Tools;

namespace Game.Ui;

// What has been bought is on its way, and who cannot wait pays for speed.
public sealed partial class UIEnhancementShopContext
{
    const string AdPlacement = "speedup_delivery";
    const double UsualSkipPrice = 15, SecondsPerSkipPrice = 1800;
    const int LastFreeSeconds = 60;

    DeliveryView? _shownDelivery;

    /// <summary>What the delivery shows in this moment.</summary>
    readonly record struct DeliveryView(bool IsVisible, float Progress, int SecondsLeft, bool IsInProgress, int SkipPrice);

    /// <summary>What is on its way arrives at once.</summary>
    public void SkipDelivery()
    {
        CoreHub.Events.OnButtonClicked.Invoke();
        if (IsStatesBusy || FindRunningDelivery() is not { } config)
            return;
        var price = new CurrencyAmount(CurrencyTypeEnum.Soft, GetSkipPrice(config));
        if (TryPay(price, config.Name + "_speed_up"))
            _enhancements.SkipDelivery(config.Id);
    }

    public void SpeedUpForAd()
    {
        CoreHub.Events.OnButtonClicked.Invoke();
        CoreHub.SoundController.PlayUISound(UISoundType.DefaultBtn);
        if (!IsStatesBusy && FindRunningDelivery() is { } config)
            SpeedUpForAdAsync(config.Id).Forget();
    }

    async Task SpeedUpForAdAsync(string id)
    {
        if (!await UnavailableAdState.WaitForAdAsync())
            return;
        if (_enhancements.GetRemainingDeliveryTime(id) <= 0 || !(await AdsManager.Instance.ShowRewardedVideo(AdPlacement)).IsSuccess)
            return;
        CoreHub.SoundController.PlayUISound(UISoundType.Get);
        _enhancements.SpeedUpDelivery(id);
    }

    void ShowDelivery(EnhancementConfig config)
    {
        var view = GetDelivery(config);
        if (view == _shownDelivery)
            return;
        if (view.SecondsLeft != _shownDelivery?.SecondsLeft)
            _deliveryTime.Value = TimeLeftFormatter.FormatClock(view.SecondsLeft);
        _shownDelivery = view;
        (_isDeliveryVisible.Value, _deliveryProgress.Value, _speedUpPrice.Value) = (view.IsVisible, view.Progress, view.SkipPrice);
        (_isVisibleSpeedUpButton.Value, _isSpeedUpFree.Value, _isDeliveryComplete.Value) = (view.IsInProgress, view.SkipPrice == 0, view.IsInProgress && view.SecondsLeft <= 0);
        _isVisibleAdButton.Value = view is { IsInProgress: true, SkipPrice: > 0 };
    }

    DeliveryView GetDelivery(EnhancementConfig config)
    {
        var state = _enhancements.GetEnhancementState(config.Id);
        if (state.Level + 1 >= config.TotalEnhancementLevels)
            return default;
        if (state.DeliveryState == DeliveryState.None)
            return new(IsVisible: !_selectedEnhancementLocked.Value, 0, _enhancements.GetNextLevel(config).DeliveryTime, false, 0);
        var (left, whole) = (_enhancements.GetRemainingDeliveryTime(config.Id), state.DeliveryDuration.TotalSeconds);
        return new(true, whole > 0 ? (float)(1 - left / whole) : 1, (int)Math.Ceiling(left), true, GetSkipPrice(config));
    }

    /// <summary>For each half hour that has begun. The last minute is a present.</summary>
    int GetSkipPrice(EnhancementConfig config)
    {
        var left = _enhancements.GetRemainingDeliveryTime(config.Id);
        var price = _databases.FormulasEvaluator.EvaluateOrDefault(FormulaId.PriceForDeliverySkip, UsualSkipPrice);
        return left <= LastFreeSeconds ? 0 : (int)Math.Round(price, MidpointRounding.ToEven) * (int)Math.Ceiling(left / SecondsPerSkipPrice);
    }

    EnhancementConfig? FindRunningDelivery() =>
        _selectedEnhancement.Value is { } config && _enhancements.GetRemainingDeliveryTime(config.Id) > 0 ? config : null;
}
