using System.Reactive.Disposables;
using System.Threading;
using Binding;
using Engine;
using Engine.Streams;
using Game.Ui;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Events;

/// <summary>The race beside the main menu: the player's place and the time left. It opens the race when something has happened there.</summary>
public sealed class RaceEventWidget : BaseWidget
{
    const float AddSeconds = 1, SettleSeconds = 0.6f;

    readonly CommandProperty _showPointsAdd = new();
    readonly IntProperty _pointsAmount = new(), _rank = new(1), _collectableType = new();
    readonly BoolProperty _hasPrize = new(), _isStarted = new();
    readonly StringProperty _seasonTime = new("");
    readonly SerialDisposable _nextRefresh = new();
    RaceEventModel _model = null!;
    RaceEventContext _race = null!;

    public void OpenWindow()
    {
        if (!CoreHub.States.IsBusy)
            CoreHub.States.Switch<RaceEventState>(addToStack: true);
    }

    static bool IsWidgetVisible(RaceStageEnum stage) => stage is not (RaceStageEnum.None or RaceStageEnum.Ended);

    bool IsWindowAutoOpenRequired(RaceStageEnum stage) =>
        stage is RaceStageEnum.JustComplete or RaceStageEnum.Rewards || (stage == RaceStageEnum.Presentation && !_model.IsPresented.Value);

    static bool IsWindowAlreadyOpen => CoreHub.States.Current is RaceEventState;

    protected override void OnActivate()
    {
        base.OnActivate();
        (_model, _race) = (CoreHub.Models.Get<RaceEventModel>(), CoreHub.ContextManager.Get<RaceEventContext>());
        RefreshSeason();
        _race.SetAutoUpdate(true);
        _race.Stage.ThrottleToFrameEnd().Select(_ => _race.Stage.Value).Where(IsWindowAutoOpenRequired).Subscribe(ScheduleWindowOpen).AddTo(OnDeactivateDisposables);
        _race.Stage.Subscribe(stage => SceneObject.SetActive(IsWidgetVisible(stage))).AddTo(OnDeactivateDisposables);
        _race.PlayerIndex.CombineLatest(_model.Season, static (place, _) => place).Subscribe(place => (_rank.Value, _hasPrize.Value) = (place + 1, _race.HasPrize(place))).AddTo(OnDeactivateDisposables);
        _model.IsStarted.Subscribe(isStarted => _isStarted.Value = isStarted).AddTo(OnDeactivateDisposables);
        _model.PendingPoints.Where(static points => points > 0).ThrottleToFrameEnd().Subscribe(_ => SchedulePendingPointsLaunch()).AddTo(OnDeactivateDisposables);
        _model.Season.Subscribe(season => _collectableType.Value = (int)season.Config.Collectable).AddTo(OnDeactivateDisposables);
        SeasonTime.Follow(_model.Season, _seasonTime).AddTo(OnDeactivateDisposables);
    }

    /// <summary>A season that ends or begins does so before the player's eyes. In a level it waits for him.</summary>
    void RefreshSeason()
    {
        _race.RefreshData();
        _nextRefresh.Disposable = CoreHub.Time.Schedule(_model.Season.Value.NextRefresh, RefreshSeason);
    }

    protected override void OnDeactivate()
    {
        base.OnDeactivate();
        _nextRefresh.Disposable = null;
        _race?.SetAutoUpdate(false);
    }

    void ScheduleWindowOpen(RaceStageEnum stage)
    {
        if (!IsWindowAlreadyOpen)
            CoreHub.GameScheduler.Schedule(() => OpenWindowAndWaitForCloseAsync(stage, GetOnDeactivateCancellationToken()), WindowPriority.RaceEventPresentation, ScheduledTaskFlags.RequiresInput)
                .AddTo(OnDeactivateDisposables);
    }

    Task OpenWindowAndWaitForCloseAsync(RaceStageEnum stage, CancellationToken token) => _race.Stage.Value != stage || IsWindowAlreadyOpen ? Task.CompletedTask
        : MenuPresentation.OpenAsync<RaceEventState>(() => _race.Stage.Value == stage && IsWindowAutoOpenRequired(stage), token);

    void SchedulePendingPointsLaunch() =>
        CoreHub.GameScheduler.Schedule(() => ApplyPendingPointsAsync(GetOnDeactivateCancellationToken()), WindowPriority.MainMenuAddRacePoints, ScheduledTaskFlags.None)
            .AddTo(OnDeactivateDisposables);

    /// <summary>All points that wait come at once; a second turn finds nothing.</summary>
    async Task ApplyPendingPointsAsync(CancellationToken token)
    {
        if (_model.PendingPoints.Value < 1)
            return;
        _pointsAmount.Value = _model.PendingPoints.Value;
        _showPointsAdd.Invoke();
        await Wait.Seconds(AddSeconds, token);
        CoreHub.Events.OnUIParticleArrived.Invoke();
        _model.ApplyPendingPoints();
        await Wait.Seconds(SettleSeconds, token);
    }
}
