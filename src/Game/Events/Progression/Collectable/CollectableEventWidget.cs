using System.Reactive.Disposables;
using Binding;
using Engine;
using Engine.Streams;
using Game.Level;
using Game.Ui;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Events;

using EventConfig = CollectableEventsConfig.EventConfig;
using TierInfo = CollectableEventsConfig.TierInfo;

/// <summary>
/// The like hunt beside the main menu: how far the next prize is, and for how long there are any. What levels have brought flies in
/// here, and full bars are exchanged for their prizes.
/// </summary>
public sealed partial class CollectableEventWidget : BaseWidget
{
    [InjectMark] readonly CollectableEventsModel _model = null!;
    [InjectMark] readonly GameEvents _gameEvents = null!;

    /// <summary>How much of the bar fills in a second: when it gets full, and when it stops on the way.</summary>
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
    EventConfig? _config;   // none while there is no like hunt

    TierInfo Next => _config?.GetTierInfo(_model.CurrentTier.Value + 1) ?? TierInfo.None;

    public void OpenWindow()
    {
        if (!CoreHub.States.IsBusy && _model.Season.Value.IsActive)
            CoreHub.States.Open<CollectableEventState>();
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        _model.Refresh();
        _model.Season.Subscribe(UpdateWidget).AddTo(OnDeactivateDisposables);
        LocalizationService.LocaleChanged.Subscribe(_ => UpdateTierProps()).AddTo(OnDeactivateDisposables);
        _model.PendingPoints.Merge(_model.Points).ThrottleFrames(1).Subscribe(_ => ScheduleCheck()).AddTo(OnDeactivateDisposables);
    }

    protected override void OnDeactivate()
    {
        base.OnDeactivate();
        _timeUpdater.Disposable = null;
        _scheduledCheck = null;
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

    IDisposable Schedule(Func<Task> task, WindowPriority slot) =>
        CoreHub.GameScheduler.Schedule(task, slot, ScheduledTaskFlags.RequiresInput).AddTo(OnDeactivateDisposables);

    Task PresentAsync() => MenuPresentation.OpenAsync<CollectableEventState>(
        () => !_model.PresentationShown.Value && _config != null, GetOnDeactivateCancellationToken(), leadsIntoLevel: true);

    void UpdateTierProps()
    {
        if (_config == null)
            return;
        _eventIcon.Value = _config.EventIcon;
        var next = Next;
        var points = _model.Points.Value;
        if (!next.IsNone)
        {
            _rewardIcon.Value = _config.GetRewardIcon(next);
            ShowProgress(FormatOf(next), Math.Min(points, next.ItemsNeeded), PhaseOf(next, points));
            return;
        }
        _rewardIcon.Value = null;
        if (_model.CurrentTier.Value > 0)
            ShowProgress(LocKeys.Common.BattlepassSeasonCompleted.Localize(), points, 1);
        else
            ShowProgress(LocKeys.Common.BattlepassSeasonNoseason.Localize(), points, 0);
    }

    void ShowProgress(string format, int events, float phase)
    {
        _events.FormatString = format;
        _tierReadyToUp.Value = phase >= 1;
        _tierPhase.Value = phase;
        _events.SetValueAndMarkDirty(events, instant: false);
    }

    static string FormatOf(in TierInfo tier) => $"{{0}}/{tier.ItemsNeeded}";

    static float PhaseOf(in TierInfo tier, int points) =>
        tier.ItemsNeeded > 0 ? Math.Clamp((float)points / tier.ItemsNeeded, 0, 1) : 1;
}
