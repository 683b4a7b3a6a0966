using Engine;
using Game.Config;
using Game.Models;
using Game.Progression;
using Game.Shop;
using SVCore;
using Varnholt.Tools;

namespace Game.Events;

/// <summary>
/// A present that grows with every won level, until the player opens it. What was won waits in <see cref="Pending"/> for the menu to
/// show how it falls in.
/// </summary>
[ModelPhase(ModelPhase.AfterEngineStart)]
public sealed class PiggyBankModel : BaseModel
{
    PlayerSaveData _record = null!;
    int _reminderPeriod;   // levels

    /// <summary>From here on it can be opened.</summary>
    public int Min { get; private set; }

    public int Max { get; private set; }

    public IReadOnlyReactiveValue<int> Stored => _record.PiggyBankCoins;

    public IReadOnlyReactiveValue<int> Pending => _record.PiggyBankPending;

    public int StoredAmount => Stored.Value;

    public int PendingAmount => Pending.Value;

    public int Total => (int)Math.Min((long)StoredAmount + PendingAmount, int.MaxValue);

    public bool CanBuy => StoredAmount >= Min;

    /// <summary>What came out when it was last opened in this run of the program.</summary>
    public int LastPaid { get; private set; }

    /// <summary>The window has opened by itself once.</summary>
    public bool WindowShown => _record.PiggyBankPresented.Value;

    /// <summary>From this level on, won levels bring coins for the piggy bank, also while no lot sells it.</summary>
    public bool IsOpenIn(LevelId level) =>
        CoreHub.ContextManager.Get<DatabasesContext>().CalendarEventsConfig.IsUnlocked(CalendarFeatureNames.PiggyBank, level);

    /// <summary>The lot that sells the piggy bank, which is not shown without one. Ask anew each time: every configuration brings new lots.</summary>
    public ITradeLot? FindLot()
    {
        var lot = CoreHub.ContextManager.Get<DatabasesContext>().TradesDB.GetSpecialLot(TradeKind.PiggyBank);
        if (lot?.Rewards is [{ Reward: PiggyBankRewardConfig }, ..])
            return lot;
        Prod.LogError(lot == null ? "No lot sells the piggy bank." : "The lot of the piggy bank does not hold what is in it.", this);
        return null;
    }

    public void MarkWindowShown() => _record.PiggyBankPresented.Value = true;

    /// <summary>What does not fit in any more is lost.</summary>
    public void AddPending(int amount, GenericOperationSource source) => SetPending((int)Math.Clamp((long)PendingAmount + amount, 0, Math.Max(0, Max - StoredAmount)));

    public void ApplyPending()
    {
        SetStored(Math.Min(Total, Max));
        SetPending(0);
    }

    /// <summary>Empties it. Whoever does that pays <see cref="LastPaid"/>.</summary>
    public void Break()
    {
        LastPaid = Total;
        SetStored(0);
        SetPending(0);
        SetReminderLevel(LevelId.First);
    }

    /// <summary>Once when it can be opened, and when it is full again and again after some levels.</summary>
    public bool ShouldRemind(LevelId current)
    {
        if (!CanBuy)
            return false;
        var last = _record.PiggyBankReminderLevel.Value;
        return StoredAmount < Max ? last <= LevelId.First
            : current >= CoreHub.ContextManager.Get<JSONDatabasesContext>().LevelsJDB.AddLevels(last, _reminderPeriod);
    }

    public void SetReminderLevel(LevelId level) => _record.PiggyBankReminderLevel.Value = level;

    public void SetStored(int amount) => _record.PiggyBankCoins.Value = amount;

    public void SetPending(int amount) => _record.PiggyBankPending.Value = amount;

    protected override void Initialize()
    {
        _record = CoreHub.ContextManager.Get<StorageContext>().Get<PlayerSaveData>();
        var formulas = CoreHub.ContextManager.Get<DatabasesContext>().FormulasEvaluator;
        (Min, Max) = (Numbers.ToCount(formulas.Evaluate(FormulaId.PiggyBankMin)), Numbers.ToCount(formulas.Evaluate(FormulaId.PiggyBankMax)));
        _reminderPeriod = Numbers.ToCount(formulas.EvaluateOrDefault(FormulaId.PiggyBankRemindersPeriod, 1));
    }
}
