using System.Reactive.Disposables;
using System.Threading;
using Binding;
using Engine;
using Engine.Streams;
using Game.Config;
using Game.Ui;
using Game.World;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Events;

/// <summary>
/// The season menu beside the main menu: the player's medals, how many steps they buy, and the time left. Medals from levels land
/// here. After the end of a season it offers by itself what is left there.
/// </summary>
public sealed class BattlepassWidget : BaseWidget
{
    [InjectMark] readonly BattlepassModel _battlepassModel = null!;
    [InjectMark] readonly DatabasesContext _databases = null!;
    [InjectMark] readonly ParticleControllerContext _particles = null!;
    [InjectMark] readonly UnaskedWindowsContext _unasked = null!;

    const float LandSeconds = 1, SettleSeconds = 0.6f;

    readonly BoolProperty _tierReadyToUp = new(), _isPremium = new();
    readonly IntProperty _availableTiers = new(), _medals = new(), _medalsReward = new(), _days = new();
    readonly ParticleTargetProperty _tierParticleTarget = new();
    readonly CommandProperty _showMedalsAdd = new();
    readonly StringProperty _time = new("");
    readonly SerialDisposable _timeUpdater = new(), _completion = new();
    bool _isOffering;

    BattlepassConfig Config => _databases.BattlepassConfig;

    /// <summary>Opens the season menu. When the player's season has ended, he sees that end instead.</summary>
    public void OpenBattlepass()
    {
        if (CoreHub.States.IsBusy)
            return;
        if (!IsNecessaryToOpenBattlepass())
        {
            CoreHub.States.Open<BattlepassState>();
            return;
        }
        _battlepassModel.ApplyPendingMedals();   // nothing that was won may be lost with the season
        _battlepassModel.TryTierUp(out _);
        var isNothingLeft = !_battlepassModel.HasRewardsToCollect(isGolden: false) && !_battlepassModel.HasRewardsToCollect(isGolden: true);
        CoreHub.States.Open<BattlepassCompleteState>(new BattlepassCompleteState.BattlepassCompleteData(isNothingLeft));
    }

    public bool IsNecessaryToOpenBattlepass() => _battlepassModel.IsSeasonEnded;

    public static bool IsBattlepassAlreadyOpen() => CoreHub.States.Current is BattlepassState or BattlepassCompleteState;

    protected override void OnActivate()
    {
        _battlepassModel.Refresh();
        var isThere = !_battlepassModel.Season.Value.IsEmpty;
        SceneObject.SetActive(isThere);
        if (!isThere)
            return;
        base.OnActivate();
        Observable.Merge(_battlepassModel.TotalMedals, _battlepassModel.CurrentTier).ThrottleToFrameEnd()
            .Subscribe(_ => UpdateTierProps()).AddTo(OnDeactivateDisposables);
        _battlepassModel.Season.Subscribe(_ => FollowSeason()).AddTo(OnDeactivateDisposables);
        _battlepassModel.VipActive.Subscribe(isVip => _isPremium.Value = isVip).AddTo(OnDeactivateDisposables);
        LocalizationService.OnLocaleChanged += UpdateTexts;
        Disposable.Create(() => LocalizationService.OnLocaleChanged -= UpdateTexts).AddTo(OnDeactivateDisposables);
        _tierParticleTarget.Subscribe(_ => UpdateTierParticleTarget()).AddTo(OnDeactivateDisposables);
        if (_battlepassModel.PendingMedals.Value > 0)
            ScheduleMedals();
    }

    protected override void OnDeactivate()
    {
        _timeUpdater.Disposable = null;
        _completion.Disposable = null;
        if (_tierParticleTarget.Value is { } target)
            _particles.UnregisterTarget(target);
        base.OnDeactivate();
    }

    void UpdateTierParticleTarget()
    {
        if (_tierParticleTarget.Value is { } target)
            _particles.RegisterTarget(World.Contexts.ParticleTarget.Medals, target);
    }

    void UpdateTexts(string locale)
    {
        UpdateTierProps();
        UpdateEstimatedTime();
    }

    void FollowSeason()
    {
        if (_battlepassModel.Season.Value.IsEmpty)
            return;
        UpdateTierProps();
        UpdateEstimatedTime();
    }

    /// <summary>Shows the time that is left, and does so again at midnight. On the last day that happens every second.</summary>
    void UpdateEstimatedTime()
    {
        var season = _battlepassModel.Season.Value;
        if (season.IsEmpty)
            return;
        _days.Value = Math.Max(0, season.DaysLeft);
        _time.Value = SeasonTime.GetText(season);
        if (season.HasEnded && !IsBattlepassAlreadyOpen())
        {
            ScheduleCompletionWindow();
            return;
        }
        var now = CoreHub.Time.Now;
        var next = _days.Value > 0 ? now.Date.AddDays(1).AddSeconds(1) : now.AddSeconds(1);
        _timeUpdater.Disposable = CoreHub.Time.Schedule(next, UpdateEstimatedTime);
    }

    void UpdateTierProps()
    {
        var medals = _battlepassModel.TotalMedals.Value;
        var reached = _battlepassModel.CurrentTier.Value;
        var needed = Config.GetTierInfo(reached + 1).MedalsNeeded;
        if (needed > 0)
        {
            _medals.FormatString = $"{{0}}/{needed}";
            _tierReadyToUp.Value = medals >= needed;
        }
        else if (reached > 0)
        {
            _medals.FormatString = LocKeys.Common.BattlepassSeasonCompleted.Localize();
            _tierReadyToUp.Value = _battlepassModel.VipActive.Value && _battlepassModel.ExtraRewardCount > 0;
        }
        else
        {
            _medals.FormatString = LocKeys.Common.BattlepassSeasonNoseason.Localize();
            _tierReadyToUp.Value = false;
        }
        _medals.SetValueAndMarkDirty(medals, instant: false);
        _availableTiers.Value = CountAvailableTiers(reached, medals);
    }

    int CountAvailableTiers(int reached, int medals)
    {
        var count = 0;
        for (var number = reached + 1; number <= Config.Count; number++)
        {
            var needed = Config.GetTierInfo(number).MedalsNeeded;
            if (needed > medals)
                continue;
            medals -= needed;
            count++;
        }
        return count;
    }

    void ScheduleMedals() => CoreHub.GameScheduler
        .Schedule(() => ApplyPendingMedalsAsync(GetOnDeactivateCancellationToken()),
            WindowPriority.MainMenuAddBattlepassMedals, ScheduledTaskFlags.None)
        .AddTo(OnDeactivateDisposables);

    async Task ApplyPendingMedalsAsync(CancellationToken token)
    {
        _medalsReward.Value = _battlepassModel.PendingMedals.Value;
        if (_medalsReward.Value < 1)
            return;
        _showMedalsAdd.Invoke();
        await Wait.Seconds(LandSeconds, token);
        CoreHub.Events.OnUIParticleArrived.Invoke();
        _tierParticleTarget.Value?.PlayCommonParticles();
        _battlepassModel.ApplyPendingMedals();
        await Wait.Seconds(SettleSeconds, token);
    }

    /// <summary>
    /// Asks for a turn to show the end of the season. While the player looks at it there is no second turn, which would lock him out of
    /// the windows that the first has opened.
    /// </summary>
    void ScheduleCompletionWindow()
    {
        if (_isOffering)
            return;
        _completion.Disposable = CoreHub.GameScheduler.Schedule(() => OpenWindowAndWaitForCloseAsync(GetOnDeactivateCancellationToken()),
            WindowPriority.BattlepassCompletion, ScheduledTaskFlags.BlockInputUntilExecution | ScheduledTaskFlags.RequiresInput);
    }

    /// <summary>Shows the end of the season. Ends when the player is back in the menu, so that nothing else opens meanwhile.</summary>
    async Task OpenWindowAndWaitForCloseAsync(CancellationToken token)
    {
        _isOffering = true;
        try
        {
            _unasked.AllowOne();   // medals of the next level would be lost with the season
            await MenuPresentation.OpenAsync(IsNecessaryToOpenBattlepass, OpenBattlepass, token);
        }
        finally
        {
            _isOffering = false;
        }
    }
}
