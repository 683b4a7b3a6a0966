using System.Threading;
using Binding;
using Engine;
using Game.Config;
using Game.Models;
using Game.Progression;
using Game.Shop;
using Game.Ui;
using Game.World;
using SVCore;
using Varnholt.Tools;
using Varnholt.Tools.Rx;

namespace Game.Events;

/// <summary>The piggy bank beside the main menu. Coins from the last level fall into it, and now and then it asks to be opened.</summary>
public sealed class PiggyBankWidget : BaseWidget
{
    const float AddSeconds = 1;

    readonly IntProperty _piggyBankAmount = new(), _piggyBankDelta = new();
    readonly BoolProperty _isPiggyBankVisible = new(), _isPiggyBankReadyToBuy = new();
    readonly CommandProperty _showPiggyBankAdd = new();
    readonly ParticleTargetProperty _piggyBankTarget = new();
    PiggyBankModel _model = null!;
    LevelId _currentLevel;
    bool _isWindowScheduled;

    public void OnClickPiggyBank()
    {
        if (!CoreHub.States.IsBusy)
            CoreHub.States.Switch<PiggyBankState>(addToStack: true);
    }

    /// <summary>The first time it is there, and when the player should be reminded of it.</summary>
    public bool ShouldAutoOpenWindow => _isPiggyBankVisible.Value && (!_model.WindowShown || _model.ShouldRemind(_currentLevel));

    protected override void OnActivate()
    {
        base.OnActivate();
        _model = CoreHub.Models.Get<PiggyBankModel>();
        _currentLevel = CoreHub.States.Get<MainMenuState>().Data?.Level ?? LevelId.First;
        _isWindowScheduled = false;
        RegisterParticleTarget();
        if (_model.FindLot() == null)
            return;
        _isPiggyBankVisible.Value = _model.IsOpenIn(_currentLevel);
        _model.Stored.Subscribe(coins => (_piggyBankAmount.Value, _isPiggyBankReadyToBuy.Value) = (coins, _model.CanBuy)).AddTo(OnDeactivateDisposables);
        if (_model.PendingAmount > 0)
            CoreHub.GameScheduler.Schedule(() => ApplyPendingPiggyBankAsync(GetOnDeactivateCancellationToken()), WindowPriority.MainMenuAddPiggyBankCoins, ScheduledTaskFlags.None)
                .AddTo(OnDeactivateDisposables);
        ScheduleWindow();
    }

    void RegisterParticleTarget()
    {
        if (_piggyBankTarget.Value is not { } target)
            return;
        var particles = CoreHub.ContextManager.Get<ParticleControllerContext>();
        particles.RegisterTarget(Game.World.Contexts.ParticleTarget.PiggyBank, target);
        OnDeactivateDisposables.Add(System.Reactive.Disposables.Disposable.Create(() => particles.UnregisterTarget(target)));
    }

    async Task ApplyPendingPiggyBankAsync(CancellationToken token)
    {
        if (_model.PendingAmount < 1)
            return;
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
        CoreHub.GameScheduler.Schedule(() => OpenPiggyBankAsync(GetOnDeactivateCancellationToken()), WindowPriority.PiggyBankReminders, ScheduledTaskFlags.RequiresInput)
            .AddTo(OnDeactivateDisposables);
    }

    async Task OpenPiggyBankAsync(CancellationToken token)
    {
        await CoreHub.States.WaitForState<MainMenuState>(token);
        _isWindowScheduled = false;
        await MenuPresentation.OpenAsync<PiggyBankState>(() =>
        {
            // The player may have opened it himself while this waited.
            if (!ShouldAutoOpenWindow)
                return false;
            _model.MarkWindowShown();
            if (_model.ShouldRemind(_currentLevel))
                _model.SetReminderLevel(_currentLevel);
            return true;
        }, token);
    }
}
