using Engine;
using Game.Config;
using Game.Level;
using Game.Models;
using Game.Progression;
using Game.Shop;
using SVCore;

namespace Game.Ui;

// The delivery of an upgrade takes time. A player who cannot wait pays for speed, or watches an advertisement.
public sealed partial class UIEnhancementShopContext
{
    const string AdPlacement = "speedup_delivery";
    const double UsualSkipPrice = 15, SecondsPerSkipPrice = 1800;
    const int LastFreeSeconds = 60;

    DeliveryView? _shownDelivery;

    /// <summary>What is shown of the delivery in this moment.</summary>
    readonly record struct DeliveryView(bool IsVisible, float Progress, int SecondsLeft, bool IsInProgress, int SkipPrice);

    /// <summary>Lets the delivery arrive at once, for coins.</summary>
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
        if (_enhancements.GetRemainingDeliveryTime(id) <= 0 || !(await _ads.ShowRewardedVideo(AdPlacement)).IsSuccess)
            return;
        CoreHub.SoundController.PlayUISound(UISoundType.Get);
        _enhancements.SpeedUpDelivery(id);
    }

    /// <summary>Opens a box that arrives while the player is in the kitchen, unless a lesson needs him there.</summary>
    void OpenWhatHasArrived()
    {
        if (_canClose.Value && _enhancements.HasAnyDelivered && CoreHub.States.IsCurrentAndIdle<EnhancementShopState>())
            DeliveryGuide.OpenBox(DeliveryGuide.BackFromKitchen);
    }

    void ShowDelivery(EnhancementConfig config)
    {
        var view = GetDelivery(config);
        if (view == _shownDelivery)
            return;
        if (view.SecondsLeft != _shownDelivery?.SecondsLeft)
            _deliveryTime.Value = TimeLeftFormatter.FormatClock(view.SecondsLeft);
        _shownDelivery = view;
        _isDeliveryVisible.Value = view.IsVisible;
        _deliveryProgress.Value = view.Progress;
        _isDeliveryComplete.Value = view is { IsInProgress: true, SecondsLeft: <= 0 };
        _isVisibleSpeedUpButton.Value = view.IsInProgress;
        _speedUpPrice.Value = view.SkipPrice;
        _isSpeedUpFree.Value = view.SkipPrice == 0;
        _isVisibleAdButton.Value = view is { IsInProgress: true, SkipPrice: > 0 };
    }

    DeliveryView GetDelivery(EnhancementConfig config)
    {
        var state = _enhancements.GetEnhancementState(config.Id);
        if (state.Level + 1 >= config.TotalEnhancementLevels)
            return default;
        if (state.DeliveryState == DeliveryState.None)
        {
            var seconds = _enhancements.GetNextLevel(config).DeliveryTime;
            return new(IsVisible: !_selectedEnhancementLocked.Value, Progress: 0, seconds, IsInProgress: false, SkipPrice: 0);
        }
        var left = _enhancements.GetRemainingDeliveryTime(config.Id);
        var whole = state.DeliveryDuration.TotalSeconds;
        var progress = whole > 0 ? (float)(1 - left / whole) : 1;
        return new(IsVisible: true, progress, (int)Math.Ceiling(left), IsInProgress: true, GetSkipPrice(config));
    }

    /// <summary>A price for each half hour that has begun. The last minute is a present.</summary>
    int GetSkipPrice(EnhancementConfig config)
    {
        var left = _enhancements.GetRemainingDeliveryTime(config.Id);
        if (left <= LastFreeSeconds)
            return 0;
        var price = _databases.FormulasEvaluator.EvaluateOrDefault(FormulaId.PriceForDeliverySkip, UsualSkipPrice);
        return (int)Math.Round(price, MidpointRounding.ToEven) * (int)Math.Ceiling(left / SecondsPerSkipPrice);
    }

    EnhancementConfig? FindRunningDelivery() =>
        _selectedEnhancement.Value is { } config && _enhancements.GetRemainingDeliveryTime(config.Id) > 0 ? config : null;
}
