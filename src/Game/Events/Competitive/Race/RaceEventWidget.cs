using System.Reactive.Disposables;
using Binding;
using Engine;
using Engine.Streams;
using Game.Ui;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Events;

/// <summary>The race beside the main menu: the player's place and the time left. It opens the race when something has happened.</summary>
public sealed class RaceEventWidget : BaseWidget
{
    [InjectMark] readonly RaceEventContext _race = null!;
    [InjectMark] readonly RaceEventModel _model = null!;

    const float AddSeconds = 1, SettleSeconds = 0.6f;

    readonly CommandProperty _showPointsAdd = new();
    readonly IntProperty _pointsAmount = new(), _rank = new(1), _collectableType = new();
    readonly BoolProperty _hasPrize = new(), _isStarted = new();
    readonly StringProperty _seasonTime = new("");
    readonly SerialDisposable _nextRefresh = new();

    public void OpenWindow()
    {
        if (!CoreHub.States.IsBusy)
            CoreHub.States.Open<RaceEventState>();
    }

    static bool IsWidgetVisible(RaceStageEnum stage) => stage is not (RaceStageEnum.None or RaceStageEnum.Ended);

    bool IsWindowAutoOpenRequired(RaceStageEnum stage) => stage switch
    {
        RaceStageEnum.Presentation => !_model.IsPresented.Value,
        RaceStageEnum.JustComplete or RaceStageEnum.Rewards => true,
        _ => false,
    };

    static bool IsWindowAlreadyOpen => CoreHub.States.Current is RaceEventState;

    protected override void OnActivate()
    {
        base.OnActivate();
        RefreshSeason();
        _race.SetAutoUpdate(true);
        _race.Stage.ThrottleToFrameEnd().Select(_ => _race.Stage.Value).Where(IsWindowAutoOpenRequired)
            .Subscribe(ScheduleWindowOpen).AddTo(OnDeactivateDisposables);
        _race.Stage.Subscribe(stage => SceneObject.SetActive(IsWidgetVisible(stage))).AddTo(OnDeactivateDisposables);
        _race.PlayerIndex.CombineLatest(_model.Season, static (place, _) => place).Subscribe(ShowPlace).AddTo(OnDeactivateDisposables);
        _model.IsStarted.Subscribe(isStarted => _isStarted.Value = isStarted).AddTo(OnDeactivateDisposables);
        _model.PendingPoints.Where(static points => points > 0).ThrottleToFrameEnd()
            .Subscribe(_ => SchedulePendingPointsLaunch()).AddTo(OnDeactivateDisposables);
        _model.Season.Subscribe(season => _collectableType.Value = (int)season.Config.Collectable).AddTo(OnDeactivateDisposables);
        SeasonTime.Follow(_model.Season, _seasonTime).AddTo(OnDeactivateDisposables);
    }

    /// <param name="place">Counted from 0.</param>
    void ShowPlace(int place)
    {
        _rank.Value = place + 1;
        _hasPrize.Value = _race.HasPrize(place);
    }

    /// <summary>Looks for the present season, now and when the next one may begin. In a level the change waits for the player.</summary>
    void RefreshSeason()
    {
        _race.RefreshData();
        _nextRefresh.Disposable = CoreHub.Time.Schedule(_model.Season.Value.NextRefresh, RefreshSeason);
    }

    protected override void OnDeactivate()
    {
        base.OnDeactivate();
        _nextRefresh.Disposable = null;
        _race.SetAutoUpdate(false);
    }

    void ScheduleWindowOpen(RaceStageEnum stage)
    {
        if (IsWindowAlreadyOpen)
            return;
        CoreHub.GameScheduler
            .Schedule(() => OpenWindowAndWaitForCloseAsync(stage), WindowPriority.RaceEventPresentation, ScheduledTaskFlags.RequiresInput)
            .AddTo(OnDeactivateDisposables);
    }

    Task OpenWindowAndWaitForCloseAsync(RaceStageEnum stage)
    {
        if (_race.Stage.Value != stage || IsWindowAlreadyOpen)
            return Task.CompletedTask;
        return MenuPresentation.OpenAsync<RaceEventState>(
            () => _race.Stage.Value == stage && IsWindowAutoOpenRequired(stage), GetOnDeactivateCancellationToken(),
            leadsIntoLevel: stage == RaceStageEnum.Presentation);
    }

    void SchedulePendingPointsLaunch() => CoreHub.GameScheduler
        .Schedule(ApplyPendingPointsAsync, WindowPriority.MainMenuAddRacePoints, ScheduledTaskFlags.None)
        .AddTo(OnDeactivateDisposables);

    /// <summary>Adds all points that wait. When this comes to its turn a second time, it finds none.</summary>
    async Task ApplyPendingPointsAsync()
    {
        if (_model.PendingPoints.Value < 1)
            return;
        var token = GetOnDeactivateCancellationToken();
        _pointsAmount.Value = _model.PendingPoints.Value;
        _showPointsAdd.Invoke();
        await Wait.Seconds(AddSeconds, token);
        CoreHub.Events.OnUIParticleArrived.Invoke();
        _model.ApplyPendingPoints();
        await Wait.Seconds(SettleSeconds, token);
    }
}
