using System.Threading;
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
    const float AddSeconds = 1;

    readonly IntProperty _upgradePointsDelta = new();
    readonly CommandProperty _showUpgradePointsAdd = new();
    CurrencyModel _model = null!;
    CurrencyTypeEnum _currency;

    protected override void OnActivate()
    {
        base.OnActivate();
        _model = CoreHub.Models.Get<CurrencyModel>();
        _currency = EnhancementsContext.GetUpgradeCurrency(CoreHub.States.Get<MainMenuState>().Data?.Level ?? LevelId.First);
        if (_currency != CurrencyTypeEnum.Soft && _model.GetPending(_currency) > 0)
            CoreHub.GameScheduler.Schedule(() => ApplyPendingAsync(GetOnDeactivateCancellationToken()), WindowPriority.MainMenuUpgradePoints, ScheduledTaskFlags.None)
                .AddTo(OnDeactivateDisposables);
    }

    async Task ApplyPendingAsync(CancellationToken token)
    {
        if (_model.GetPending(_currency) is not (> 0 and var amount))
            return;
        _upgradePointsDelta.Value = amount;
        _showUpgradePointsAdd.Invoke();
        await Wait.Seconds(AddSeconds, token);
        _model.ApplyPending();
    }
}
