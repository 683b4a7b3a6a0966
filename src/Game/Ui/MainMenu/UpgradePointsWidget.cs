using Binding;
using Engine;
using Game.Models;
using Game.Progression;
using SVCore;
using Varnholt.Tools.Rx;

namespace Game.Ui;

/// <summary>Shows how the upgrade points of the last level arrive. From then on the player can spend them.</summary>
public sealed class UpgradePointsWidget : BaseWidget
{
    [InjectMark] readonly CurrencyModel _currencies = null!;

    const float AddSeconds = 1;

    readonly IntProperty _upgradePointsDelta = new();
    readonly CommandProperty _showUpgradePointsAdd = new();
    CurrencyTypeEnum _currency;

    protected override void OnActivate()
    {
        base.OnActivate();
        _currency = EnhancementsContext.GetUpgradeCurrency(MainMenuState.OfferedLevel);
        if (_currency != CurrencyTypeEnum.Soft && _currencies.GetPending(_currency) > 0)
            CoreHub.GameScheduler.Schedule(ApplyPendingAsync, WindowPriority.MainMenuUpgradePoints, ScheduledTaskFlags.None)
                .AddTo(OnDeactivateDisposables);
    }

    async Task ApplyPendingAsync()
    {
        var amount = _currencies.GetPending(_currency);
        if (amount <= 0)
            return;
        _upgradePointsDelta.Value = amount;
        _showUpgradePointsAdd.Invoke();
        await Wait.Seconds(AddSeconds, GetOnDeactivateCancellationToken());
        _currencies.ApplyPending();
    }
}
