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

/// <summary>Shows the daily present in the menu. When the player has taken it, it shows the time until the next one.</summary>
public sealed class DailyBonusWidget : BaseWidget
{
    [InjectMark] readonly BurstParticlesController _bursts = null!;
    [InjectMark] readonly CurrencyModel _currencies = null!;
    [InjectMark] readonly DailyBonusModel _model = null!;
    [InjectMark] readonly DatabasesContext _databases = null!;
    [InjectMark] readonly ProgressModel _progress = null!;

    const float FlightDelay = 0.2f;

    readonly IntProperty _dailyBonusAmount = new();
    readonly BoolProperty _isDailyBonusReadyToClaim = new();
    readonly StringProperty _dailyBonusCooldownTimer = new("");
    readonly CommandProperty _claimDailyBonus = new();
    readonly TransformProperty _dailyBonusButtonTransform = new();
    DailyBonusConfig _bonus = null!;   // stays what the player was promised as long as the menu is open
    int _shownSeconds;

    protected override void OnActivate()
    {
        base.OnActivate();
        _bonus = _databases.DailyBonusConfig;
        var isUnlocked = _databases.CalendarEventsConfig.IsUnlocked(CalendarFeatureNames.DailyRewards, _progress.Current.Value);
        SceneObject.SetActive(isUnlocked);
        if (!isUnlocked)
            return;
        _dailyBonusAmount.Value = _bonus.Amount;
        _claimDailyBonus.Subscribe(_ => Claim()).AddTo(OnDeactivateDisposables);
        _shownSeconds = -1;
        Refresh();
        _model.ObserveDeadline().Subscribe(_ => Refresh()).AddTo(OnDeactivateDisposables);
        FrameStreams.EveryUpdate.Subscribe(_ => Refresh()).AddTo(OnDeactivateDisposables);
    }

    void Refresh()
    {
        var seconds = _model.SecondsLeft;
        if (seconds == _shownSeconds)
            return;   // the text would stay the same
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
            var notYet = LocKeys.UI.WidgetDailyRewardNotReady.Localize();
            UIGenericInfoPopupContext.Show(PopupRequest.CreateTextHint(ScreenPoints.Of(Transform), PopupOrientation.Above, notYet));
            return;
        }
        var (currency, amount) = (_bonus.Currency, _bonus.Amount);
        _model.StartCooldown(_bonus.CooldownInSeconds);
        _currencies.Add(currency, amount, GenericOperationSource.DailyBonusInLobby);
        var balance = _currencies.GetBalance(currency);
        var launch = new ParticleLaunchData(currency, balance - amount, balance);
        var flight = _bursts.CreateOperationFromTransform(launch, _dailyBonusButtonTransform.Value ?? Transform, FlightDelay);
        _bursts.CaptureOperationTarget(flight);
        _bursts.LaunchOperationBurstAsync(flight).Forget();
    }
}
