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
    [InjectMark] readonly DatabasesContext _databases = null!;
    [InjectMark] readonly JSONDatabasesContext _levels = null!;
    [InjectMark] readonly PlayerSaveData _record = null!;

    int _reminderPeriod;   // levels

    /// <summary>How many coins must lie in the piggy bank before it can be opened.</summary>
    public int Min { get; private set; }

    /// <summary>How many coins fit into the piggy bank.</summary>
    public int Max { get; private set; }

    public IReadOnlyReactiveValue<int> Stored => _record.PiggyBankCoins;

    public IReadOnlyReactiveValue<int> Pending => _record.PiggyBankPending;

    public int StoredAmount => Stored.Value;

    public int PendingAmount => Pending.Value;

    public int Total => (int)Math.Min((long)StoredAmount + PendingAmount, int.MaxValue);

    public bool CanBuy => StoredAmount >= Min;

    /// <summary>The coins that came out when the piggy bank was last opened in this run of the program.</summary>
    public int LastPaid { get; private set; }

    /// <summary>True when the piggy bank's window has opened by itself once.</summary>
    public bool WindowShown => _record.PiggyBankPresented.Value;

    /// <summary>True at levels that are late enough for the piggy bank. It is shown only if <see cref="FindLot"/> finds a lot.</summary>
    public bool IsOpenIn(LevelId level) => _databases.CalendarEventsConfig.IsUnlocked(CalendarFeatureNames.PiggyBank, level);

    /// <summary>
    /// The lot that sells the piggy bank, which is not shown without one. Ask anew each time: every configuration brings new lots.
    /// </summary>
    public ITradeLot? FindLot()
    {
        var lot = _databases.TradesDB.GetSpecialLot(TradeKind.PiggyBank);
        if (lot?.Rewards is [{ Reward: PiggyBankRewardConfig }, ..])
            return lot;
        Prod.LogError(lot == null ? "No lot sells the piggy bank." : "The lot of the piggy bank does not hold what is in it.", this);
        return null;
    }

    public void MarkWindowShown() => _record.PiggyBankPresented.Value = true;

    /// <summary>Adds coins that the player has yet to see falling in. Those that do not fit in any more are lost.</summary>
    public void AddPending(int amount, GenericOperationSource source)
    {
        var room = Math.Max(0, Max - StoredAmount);
        SetPending((int)Math.Clamp((long)PendingAmount + amount, 0, room));
    }

    public void ApplyPending()
    {
        SetStored(Math.Min(Total, Max));
        SetPending(0);
    }

    /// <summary>Empties the piggy bank. The caller then gives the player <see cref="LastPaid"/>.</summary>
    public void Break()
    {
        LastPaid = Total;
        SetStored(0);
        SetPending(0);
        SetReminderLevel(LevelId.First);
    }

    /// <summary>
    /// True when the player is to be reminded: once when the piggy bank can be opened, and every few levels while it is full.
    /// </summary>
    public bool ShouldRemind(LevelId current)
    {
        if (!CanBuy)
            return false;
        var last = _record.PiggyBankReminderLevel.Value;
        var isFull = StoredAmount >= Max;
        return isFull ? current >= _levels.LevelsJDB.AddLevels(last, _reminderPeriod) : last <= LevelId.First;
    }

    public void SetReminderLevel(LevelId level) => _record.PiggyBankReminderLevel.Value = level;

    public void SetStored(int amount) => _record.PiggyBankCoins.Value = amount;

    public void SetPending(int amount) => _record.PiggyBankPending.Value = amount;

    protected override void OnStart()
    {
        var formulas = _databases.FormulasEvaluator;
        Min = Numbers.ToCount(formulas.Evaluate(FormulaId.PiggyBankMin));
        Max = Numbers.ToCount(formulas.Evaluate(FormulaId.PiggyBankMax));
        _reminderPeriod = Numbers.ToCount(formulas.EvaluateOrDefault(FormulaId.PiggyBankRemindersPeriod, 1));
    }
}
