using Binding;
using Engine;
using Game.Config;
using Game.Events;
using Game.Models;
using Game.Progression;
using Game.World;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Ui;

/// <summary>The present that waits in the menu, and then the time until the next one.</summary>
public sealed class DailyBonusWidget : BaseWidget
{
    const float FlightDelay = 0.2f;

    readonly IntProperty _dailyBonusAmount = new();
    readonly BoolProperty _isDailyBonusReadyToClaim = new();
    readonly StringProperty _dailyBonusCooldownTimer = new("");
    readonly CommandProperty _claimDailyBonus = new();
    readonly TransformProperty _dailyBonusButtonTransform = new();
    DailyBonusModel _model = null!;
    DailyBonusConfig _dailyBonusConfig = null!;
    int _shownSeconds;

    protected override void OnActivate()
    {
        base.OnActivate();
        var databases = CoreHub.ContextManager.Get<DatabasesContext>();
        (_model, _dailyBonusConfig) = (CoreHub.Models.Get<DailyBonusModel>(), databases.DailyBonusConfig);
        var isUnlocked = databases.CalendarEventsConfig.IsUnlocked(CalendarFeatureNames.DailyRewards, CoreHub.Models.Get<ProgressModel>().Current.Value);
        SceneObject.SetActive(isUnlocked);
        if (!isUnlocked)
            return;
        _dailyBonusAmount.Value = _dailyBonusConfig.Amount;
        _claimDailyBonus.Subscribe(_ => Claim()).AddTo(OnDeactivateDisposables);
        _shownSeconds = -1;
        Refresh();
        _model.ObserveDeadline().Subscribe(_ => Refresh()).AddTo(OnDeactivateDisposables);
        FrameStreams.EveryUpdate.Subscribe(_ => Refresh()).AddTo(OnDeactivateDisposables);
    }

    /// <summary>The text is written only when it changes.</summary>
    void Refresh()
    {
        var seconds = _model.SecondsLeft;
        if (seconds == _shownSeconds)
            return;
        _shownSeconds = seconds;
        _dailyBonusCooldownTimer.Value = TimeLeftFormatter.FormatClock(seconds);
        _isDailyBonusReadyToClaim.Value = seconds < 1;
    }

    void Claim()
    {
        if (CoreHub.States.IsBusy)
            return;
        if (!_isDailyBonusReadyToClaim.Value)
        {
            UIGenericInfoPopupContext.Show(PopupRequest.CreateTextHint(ScreenPoints.Of(Transform), PopupOrientation.Above, LocKeys.UI.WidgetDailyRewardNotReady.Localize()));
            return;
        }
        var (currency, amount) = (_dailyBonusConfig.Currency, _dailyBonusConfig.Amount);
        _model.StartCooldown(_dailyBonusConfig.CooldownInSeconds);
        var purse = CoreHub.Models.Get<CurrencyModel>();
        purse.Add(currency, amount, GenericOperationSource.DailyBonusInLobby);
        var balance = purse.GetBalance(currency);
        var bursts = CoreHub.ContextManager.Get<BurstParticlesController>();
        var flight = bursts.CreateOperationFromTransform(new ParticleLaunchData(currency, balance - amount, balance), _dailyBonusButtonTransform.Value ?? Transform, FlightDelay);
        bursts.CaptureOperationTarget(flight);
        bursts.LaunchOperationBurstAsync(flight).Forget();
    }
}
