using System.Reactive.Disposables;
using Binding;
using Engine;
using Engine.Streams;
using Game.Ui;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Events;

/// <summary>
/// The league beside the main menu. It lets the player's points fly in and opens the rating when there is something to see, each
/// when its turn comes.
/// </summary>
public sealed class BattleEventWidget : BaseWidget
{
    const float FlightSeconds = 1, SettleSeconds = 0.6f;
    const float MenuSeconds = 0.6f;   // in which whoever wants to play can do so

    readonly CommandProperty _showPointsAdd = new();
    readonly IntProperty _pointsAmount = new(), _rank = new(), _collectableType = new();
    readonly BoolProperty _hasPrize = new(), _isStarted = new();
    readonly StringProperty _seasonTime = new("");
    readonly EnumProperty<BattleSkinType> _skin = new();
    readonly SerialDisposable _nextRefresh = new();
    BattleEventModel _model = null!;
    BattleEventContext _league = null!;

    public void OpenWindow()
    {
        if (!CoreHub.States.IsBusy)
            CoreHub.States.Switch<BattleEventState>(addToStack: true);
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        (_model, _league) = (CoreHub.Models.Get<BattleEventModel>(), CoreHub.ContextManager.Get<BattleEventContext>());
        RefreshSeason();
        _league.SetAutoUpdate(true);
        _league.Stage.ThrottleToFrameEnd().Where(IsWindowAutoOpenRequired).Subscribe(ScheduleWindowOpen).AddTo(OnDeactivateDisposables);
        _model.LostSeason.ThrottleToFrameEnd().Where(static season => season != null).Subscribe(_ => ScheduleFailedWindow()).AddTo(OnDeactivateDisposables);
        _model.PendingPoints.Where(static points => points > 0).ThrottleToFrameEnd().Subscribe(_ => SchedulePendingPointsLaunch()).AddTo(OnDeactivateDisposables);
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

    /// <summary>A season that ends or begins does so before the player's eyes. In a level it waits for him.</summary>
    void RefreshSeason()
    {
        _league.RefreshData();
        _nextRefresh.Disposable = CoreHub.Time.Schedule(_model.Season.Value.NextRefresh, RefreshSeason);
    }

    void ShowRank(int index) => (_rank.Value, _hasPrize.Value) = (index + 1, _league.HasPrize(index));

    /// <summary>Once for a season when it opens, once when the player has joined it, and as long as he has a prize to take.</summary>
    bool IsWindowAutoOpenRequired(BattleStageEnum stage) => stage switch
    {
        BattleStageEnum.Presentation => !_model.IsPresented.Value,
        BattleStageEnum.InProgress => _model.ShownPlayerIndex.Value < 0,
        BattleStageEnum.Rewards => true,
        _ => false,
    };

    /// <summary>Also while the window is open: it may be closed before it has shown what is new.</summary>
    void ScheduleWindowOpen(BattleStageEnum stage) => CoreHub.GameScheduler.Schedule(
        () => OpenWindowAndWaitForCloseAsync(() => _league.Stage.Value == stage && IsWindowAutoOpenRequired(stage), OpenWindow),
        WindowPriority.BattleEventPresentation, ScheduledTaskFlags.RequiresInput).AddTo(OnDeactivateDisposables);

    void ScheduleFailedWindow() => CoreHub.GameScheduler.Schedule(() => OpenWindowAndWaitForCloseAsync(() => _model.LostSeason.Value != null, _league.ShowEventFailed),
        WindowPriority.BattleEventPresentation, ScheduledTaskFlags.RequiresInput).AddTo(OnDeactivateDisposables);

    /// <summary>Whoever has gone on to play or into another window is not called back: it waits until he is in the menu again.</summary>
    async Task OpenWindowAndWaitForCloseAsync(Func<bool> isStillWanted, Action open)
    {
        if (!isStillWanted())
            return;
        var token = GetOnDeactivateCancellationToken();
        await Wait.While(static () => CoreHub.LoadingScreen.IsActive, token);   // the game has only just begun
        await Wait.UnscaledSeconds(MenuSeconds, token);
        await MenuPresentation.OpenAsync(isStillWanted, open, token);
    }

    void SchedulePendingPointsLaunch() =>
        CoreHub.GameScheduler.Schedule(ApplyPendingPointsAsync, WindowPriority.MainMenuAddBattlePoints, ScheduledTaskFlags.None).AddTo(OnDeactivateDisposables);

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
