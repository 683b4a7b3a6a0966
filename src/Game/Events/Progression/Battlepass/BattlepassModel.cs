using Engine;
using Game.Models;
using SVCore;

namespace Game.Events;

/// <summary>The player's way through the season menu. So far that is which seasons he has golden tickets for.</summary>
[ModelPhase(ModelPhase.AfterEngineStart)]
public sealed class BattlepassModel : BaseModel
{
    BattlepassSaveData _record = null!;

    public IReadOnlyReactiveValue<int> CurrentSeason => _record.CurrentSeason;

    public IReadOnlyReactiveValue<int> PaidSeason => _record.PaidSeason;

    /// <summary>One for each season that is paid, the present one included.</summary>
    public int GoldenTickets => Math.Max(0, PaidSeason.Value - CurrentSeason.Value + 1);

    public void SetGoldenTickets(int balance, GenericOperationSource reason) => _record.PaidSeason.Value = balance + CurrentSeason.Value - 1;

    protected override void Initialize() => _record = CoreHub.ContextManager.Get<StorageContext>().Get<BattlepassSaveData>();
}
