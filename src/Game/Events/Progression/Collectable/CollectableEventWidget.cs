using System.Reactive.Disposables;
using System.Threading;
using Binding;
using Engine;
using Engine.Streams;
using Game.Ui;
using SVCore;
using Varnholt.Tools;
using Varnholt.Tools.Rx;

namespace Game.Events;

using EventConfig = CollectableEventsConfig.EventConfig;
using TierInfo = CollectableEventsConfig.TierInfo;

/// <summary>
/// The running event beside the main menu: how far the next prize is, and for how long there are any. What levels have brought flies
/// in here, and full bars are exchanged for their prizes.
/// </summary>
public sealed partial class CollectableEventWidget : BaseWidget
{
    /// <summary>How much of the bar fills in a second, up to its end or up to somewhere on the way.</summary>
    public float ProgressFullBarSpeed = 0.7f, ProgressNonFullBarSpeed = 0.5f;

    [Authored] EventReference _nextRewardLandSound = default;

    readonly FloatProperty _tierPhase = new();
    readonly BoolProperty _tierReadyToUp = new();
    readonly SpriteProperty _eventIcon = new(), _rewardIcon = new();
    readonly ParticleTargetProperty _tierParticleTarget = new(), _eventParticleTarget = new();
    readonly IntProperty _events = new();
    readonly StringProperty _seasonTime = new("");
    readonly TransformProperty _rewardObj = new(), _iconPoint = new();
    readonly SerialDisposable _timeUpdater = new();
    CollectableEventsModel _model = null!;
    EventConfig? _config;   // none while nothing runs

    TierInfo Next => _config?.GetTierInfo(_model.CurrentTier.Value + 1) ?? TierInfo.None;

    public void OpenWindow()
    {
        if (!CoreHub.States.IsBusy && _model.Season.Value.IsActive)
            CoreHub.States.Switch<CollectableEventState>(addToStack: true);
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        _model = CoreHub.Models.Get<CollectableEventsModel>();
        _model.Refresh();
        _model.Season.Subscribe(UpdateWidget).AddTo(OnDeactivateDisposables);
        LocalizationService.LocaleChanged.Subscribe(_ => UpdateTierProps()).AddTo(OnDeactivateDisposables);
        _model.PendingPoints.Merge(_model.Points).ThrottleFrames(1).Subscribe(_ => ScheduleCheck()).AddTo(OnDeactivateDisposables);
    }

    protected override void OnDeactivate()
    {
        base.OnDeactivate();
        (_timeUpdater.Disposable, _scheduledCheck) = (null, null);
    }

    void UpdateWidget(EventSeason<EventConfig?> season)
    {
        _config = season.IsActive ? season.Config : null;
        SceneObject.SetActive(_config != null);
        _timeUpdater.Disposable = _config == null ? null : SeasonTime.Show(season, _seasonTime);
        if (_model.HasPrizes)
            Schedule(GivePrizesAsync, WindowPriority.MainMenuAddCollectableEvents);
        if (_config == null)
            return;
        UpdateTierProps();
        if (!_model.PresentationShown.Value)
            Schedule(PresentAsync, WindowPriority.CollectableEventPresentation);
    }

    IDisposable Schedule(Func<Task> task, WindowPriority slot) => CoreHub.GameScheduler.Schedule(task, slot, ScheduledTaskFlags.RequiresInput).AddTo(OnDeactivateDisposables);

    Task PresentAsync() => MenuPresentation.OpenAsync<CollectableEventState>(() => !_model.PresentationShown.Value && _config != null, GetOnDeactivateCancellationToken());

    void UpdateTierProps()
    {
        if (_config == null)
            return;
        _eventIcon.Value = _config.EventIcon;
        var (next, points) = (Next, _model.Points.Value);
        _rewardIcon.Value = next.IsNone ? null : _config.GetRewardIcon(next);
        if (next.IsNone)
        {
            var isCompleted = _model.CurrentTier.Value > 0;
            ShowProgress((isCompleted ? LocKeys.Common.BattlepassSeasonCompleted : LocKeys.Common.BattlepassSeasonNoseason).Localize(), points, isCompleted ? 1 : 0);
        }
        else
            ShowProgress(FormatOf(next), Math.Min(points, next.ItemsNeeded), PhaseOf(next, points));
    }

    void ShowProgress(string format, int events, float phase)
    {
        _events.FormatString = format;
        (_tierReadyToUp.Value, _tierPhase.Value) = (phase >= 1, phase);
        _events.SetValueAndMarkDirty(events, instant: false);
    }

    static string FormatOf(in TierInfo tier) => $"{{0}}/{tier.ItemsNeeded}";

    static float PhaseOf(in TierInfo tier, int points) => tier.ItemsNeeded > 0 ? Math.Clamp((float)points / tier.ItemsNeeded, 0, 1) : 1;
}
