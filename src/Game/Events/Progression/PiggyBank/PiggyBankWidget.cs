using System.Reactive.Disposables;
using Binding;
using Engine;
using Game.Models;
using Game.Ui;
using Game.World;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Events;

/// <summary>The piggy bank beside the main menu. Coins from the last level fall into it, and now and then it asks to be opened.</summary>
public sealed class PiggyBankWidget : BaseWidget
{
    [InjectMark] readonly ParticleControllerContext _particles = null!;
    [InjectMark] readonly PiggyBankModel _model = null!;

    const float AddSeconds = 1;

    readonly IntProperty _piggyBankAmount = new(), _piggyBankDelta = new();
    readonly BoolProperty _isPiggyBankVisible = new(), _isPiggyBankReadyToBuy = new();
    readonly CommandProperty _showPiggyBankAdd = new();
    readonly ParticleTargetProperty _piggyBankTarget = new();
    LevelId _currentLevel;
    bool _isWindowScheduled;

    public void OnClickPiggyBank()
    {
        if (!CoreHub.States.IsBusy)
            CoreHub.States.Open<PiggyBankState>();
    }

    /// <summary>
    /// True when the window shall open by itself: when the piggy bank is new, and when the player should be reminded of it.
    /// </summary>
    public bool ShouldAutoOpenWindow => _isPiggyBankVisible.Value && (!_model.WindowShown || _model.ShouldRemind(_currentLevel));

    protected override void OnActivate()
    {
        base.OnActivate();
        _currentLevel = CoreHub.States.Get<MainMenuState>().Data?.Level ?? LevelId.First;
        _isWindowScheduled = false;
        RegisterParticleTarget();
        if (_model.FindLot() == null)
            return;
        _isPiggyBankVisible.Value = _model.IsOpenIn(_currentLevel);
        _model.Stored.Subscribe(ShowCoins).AddTo(OnDeactivateDisposables);
        if (_model.PendingAmount > 0)
            ScheduleCoins();
        ScheduleWindow();
    }

    void ShowCoins(int coins)
    {
        _piggyBankAmount.Value = coins;
        _isPiggyBankReadyToBuy.Value = _model.CanBuy;
    }

    void RegisterParticleTarget()
    {
        if (_piggyBankTarget.Value is not { } target)
            return;
        _particles.RegisterTarget(World.Contexts.ParticleTarget.PiggyBank, target);
        OnDeactivateDisposables.Add(Disposable.Create(() => _particles.UnregisterTarget(target)));
    }

    void ScheduleCoins() => CoreHub.GameScheduler
        .Schedule(ApplyPendingPiggyBankAsync, WindowPriority.MainMenuAddPiggyBankCoins, ScheduledTaskFlags.None)
        .AddTo(OnDeactivateDisposables);

    async Task ApplyPendingPiggyBankAsync()
    {
        if (_model.PendingAmount < 1)
            return;
        var token = GetOnDeactivateCancellationToken();
        _piggyBankDelta.Value = _model.PendingAmount;
        _showPiggyBankAdd.Invoke();
        await Wait.Seconds(AddSeconds, token);
        CoreHub.Events.OnUIParticleArrived.Invoke();
        _model.ApplyPending();
        ScheduleWindow();
    }

    void ScheduleWindow()
    {
        if (_isWindowScheduled || !ShouldAutoOpenWindow)
            return;
        _isWindowScheduled = true;
        CoreHub.GameScheduler.Schedule(OpenPiggyBankAsync, WindowPriority.PiggyBankReminders, ScheduledTaskFlags.RequiresInput)
            .AddTo(OnDeactivateDisposables);
    }

    async Task OpenPiggyBankAsync()
    {
        var token = GetOnDeactivateCancellationToken();
        await CoreHub.States.WaitForState<MainMenuState>(token);
        _isWindowScheduled = false;
        await MenuPresentation.OpenAsync<PiggyBankState>(BeginReminder, token);
    }

    /// <summary>Notes that the player is reminded now. Answers false when he has opened the window himself meanwhile.</summary>
    bool BeginReminder()
    {
        if (!ShouldAutoOpenWindow)
            return false;
        _model.MarkWindowShown();
        if (_model.ShouldRemind(_currentLevel))
            _model.SetReminderLevel(_currentLevel);
        return true;
    }
}
