using System.Reactive.Disposables;
using Binding;
using Engine;
using Engine.Streams;
using Game.Ui;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Events;

/// <summary>
/// The league beside the main menu. It lets the player's points fly in, and opens the rating when there is something to see. Both wait
/// for their turn in the menu's queue.
/// </summary>
public sealed class BattleEventWidget : BaseWidget
{
    [InjectMark] readonly BattleEventContext _league = null!;
    [InjectMark] readonly BattleEventModel _model = null!;

    const float FlightSeconds = 1, SettleSeconds = 0.6f;
    const float MenuSeconds = 0.6f;   // in which the player can begin to play before a window opens

    readonly CommandProperty _showPointsAdd = new();
    readonly IntProperty _pointsAmount = new(), _rank = new(), _collectableType = new();
    readonly BoolProperty _hasPrize = new(), _isStarted = new();
    readonly StringProperty _seasonTime = new("");
    readonly EnumProperty<BattleSkinType> _skin = new();
    readonly SerialDisposable _nextRefresh = new();

    public void OpenWindow()
    {
        if (!CoreHub.States.IsBusy)
            CoreHub.States.Open<BattleEventState>();
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        RefreshSeason();
        _league.SetAutoUpdate(true);
        _league.Stage.ThrottleToFrameEnd().Where(IsWindowAutoOpenRequired).Subscribe(ScheduleWindowOpen).AddTo(OnDeactivateDisposables);
        _model.LostSeason.ThrottleToFrameEnd().Where(static season => season != null)
            .Subscribe(_ => ScheduleFailedWindow()).AddTo(OnDeactivateDisposables);
        _model.PendingPoints.Where(static points => points > 0).ThrottleToFrameEnd()
            .Subscribe(_ => SchedulePendingPointsLaunch()).AddTo(OnDeactivateDisposables);
        _league.Stage.Subscribe(stage => SceneObject.SetActive(stage != BattleStageEnum.None)).AddTo(OnDeactivateDisposables);
        _league.PlayerIndex.Subscribe(ShowRank).AddTo(OnDeactivateDisposables);
        _model.IsStarted.Subscribe(isStarted => _isStarted.Value = isStarted).AddTo(OnDeactivateDisposables);
        _model.SkinType.Subscribe(skin => _skin.Value = skin).AddTo(OnDeactivateDisposables);
        _model.Season.Subscribe(season =>
        {
            _collectableType.Value = (int)season.Config.Collectable;
            ShowRank(_league.PlayerIndex.Value);
        }).AddTo(OnDeactivateDisposables);
        SeasonTime.Follow(_model.Season, _seasonTime).AddTo(OnDeactivateDisposables);
    }

    protected override void OnDeactivate()
    {
        _nextRefresh.Disposable = null;
        _league.SetAutoUpdate(false);
        base.OnDeactivate();
    }

    /// <summary>Looks for the present season, now and when the next one may begin. In a level the change waits for the player.</summary>
    void RefreshSeason()
    {
        _league.RefreshData();
        _nextRefresh.Disposable = CoreHub.Time.Schedule(_model.Season.Value.NextRefresh, RefreshSeason);
    }

    void ShowRank(int index)
    {
        _rank.Value = index + 1;
        _hasPrize.Value = _league.HasPrize(index);
    }

    /// <summary>
    /// True when the rating shall open by itself: once when a season begins, once when the player has joined it, and as long as he has a
    /// prize to take.
    /// </summary>
    bool IsWindowAutoOpenRequired(BattleStageEnum stage) => stage switch
    {
        BattleStageEnum.Presentation => !_model.IsPresented.Value,
        BattleStageEnum.InProgress => _model.ShownPlayerIndex.Value < 0,
        BattleStageEnum.Rewards => true,
        _ => false,
    };

    /// <summary>Asks for a turn even while the window is open, for it may be closed before it has shown what is new.</summary>
    void ScheduleWindowOpen(BattleStageEnum stage) =>
        ScheduleWindow(() => _league.Stage.Value == stage && IsWindowAutoOpenRequired(stage), OpenWindow, stage != BattleStageEnum.Rewards);

    void ScheduleFailedWindow() => ScheduleWindow(() => _model.LostSeason.Value != null, _league.ShowEventFailed, leadsIntoLevel: false);

    void ScheduleWindow(Func<bool> isStillWanted, Action open, bool leadsIntoLevel) => CoreHub.GameScheduler
        .Schedule(() => OpenWindowAndWaitForCloseAsync(isStillWanted, open, leadsIntoLevel),
            WindowPriority.BattleEventPresentation, ScheduledTaskFlags.RequiresInput)
        .AddTo(OnDeactivateDisposables);

    /// <summary>Waits until the player is in the menu: when he has gone on to play or into another window, he is not called back.</summary>
    async Task OpenWindowAndWaitForCloseAsync(Func<bool> isStillWanted, Action open, bool leadsIntoLevel)
    {
        if (!isStillWanted())
            return;
        var token = GetOnDeactivateCancellationToken();
        await Wait.While(static () => CoreHub.LoadingScreen.IsActive, token);   // the game has only just begun
        await Wait.UnscaledSeconds(MenuSeconds, token);
        await MenuPresentation.OpenAsync(isStillWanted, open, token, leadsIntoLevel);
    }

    void SchedulePendingPointsLaunch() =>
        CoreHub.GameScheduler.Schedule(ApplyPendingPointsAsync, WindowPriority.MainMenuAddBattlePoints, ScheduledTaskFlags.None)
            .AddTo(OnDeactivateDisposables);

    async Task ApplyPendingPointsAsync()
    {
        if (_model.PendingPoints.Value < 1)
            return;
        var token = GetOnDeactivateCancellationToken();
        _pointsAmount.Value = _model.PendingPoints.Value;
        _showPointsAdd.Invoke();
        await Wait.Seconds(FlightSeconds, token);
        CoreHub.Events.OnUIParticleArrived.Invoke();
        _model.TakePendingPoints();
        await Wait.Seconds(SettleSeconds, token);
    }
}
