using Game.Boosts;
using Game.Config;
using Game.Models;

namespace Game.Level;

/// <summary>
/// Lets a lost level go on: for a coupon or for coins it gives more time, forgives what has broken the level, and helps with boosts
/// against what went wrong.
/// </summary>
public sealed class SecondChanceController(GameSession session, CurrencyModel? currencies, BoostsContext? boosts)
{
    const double BonusSeconds = 90;
    const string ItemId = "second_chance";

    static readonly CurrencyAmount _ticket = new(CurrencyTypeEnum.SecondChanceTicket, 1);
    static readonly BoostTypeEnum[] _freeBoostsRunOut = [BoostTypeEnum.InviteClients, BoostTypeEnum.InstantCleanup];
    static readonly BoostTypeEnum[] _freeBoostsGoalReached = [BoostTypeEnum.InstantCleanup];
    static readonly BoostTypeEnum[] _freeBoostsFlies = [BoostTypeEnum.InstantCleanup];
    static readonly BoostTypeEnum[] _freeBoostsMissOrder = [BoostTypeEnum.RefillPatience];
    static readonly BoostTypeEnum[] _freeBoostsOther = [BoostTypeEnum.FreezeClients];

    PendingEnd _pendingEnd;
    bool _declined;

    /// <summary>The end of the level that a second chance would undo.</summary>
    public readonly record struct PendingEnd(string Sender, LevelEndReason Reason);

    public CurrencyAmount Price { get; } = GetPrice(session.Formulas);

    /// <summary>True when more time alone would not help, and the next guests have to be invited.</summary>
    public bool NeedsGuests => !IsTargetReached && !session.CanServeAnybody();

    bool IsTargetReached => session.Targets.Target?.IsSuccess() == true;

    /// <summary>How many second chances the player has bought in this session.</summary>
    public int UsesCount { get; private set; }

    /// <summary>What a second chance costs a player who has no coupon.</summary>
    public static CurrencyAmount GetPrice(FormulasEvaluator formulas) => new(
        CurrencyTypeEnum.Soft,
        (int)Math.Round(formulas.EvaluateOrDefault(FormulaId.PriceForSecondChance, 0), MidpointRounding.ToEven));

    /// <summary>True when the player can buy a second chance now. Otherwise the status says why he cannot.</summary>
    public bool CanUse(out SecondChanceStatus status)
    {
        status = GetStatus();
        return status == SecondChanceStatus.None;
    }

    SecondChanceStatus GetStatus()
    {
        if (_pendingEnd.Reason > LevelEndReason.ConstraintFailed || _declined || currencies == null)
            return SecondChanceStatus.NotAvailable;
        return currencies.Has(Price) || currencies.Has(_ticket) ? SecondChanceStatus.None : SecondChanceStatus.NotEnoughCurrency;
    }

    /// <summary>Buys a second chance. False, and nothing happens, when the player has neither a coupon nor enough coins.</summary>
    /// <param name="origins">Where each of the free boosts is seen coming from.</param>
    public bool Use(IReadOnlyList<IBoostSourceView> origins, out SecondChanceStatus status)
    {
        status = SecondChanceStatus.NotEnoughCurrency;
        if (Pay() is not { } paid)
            return false;
        status = SecondChanceStatus.None;
        UsesCount++;
        session.AddBonusTime(BonusSeconds);
        session.ResetTargetsForSecondChance();
        session.ResetOutcome();
        session.Events.OnVirtualCurrencyPurchase.Invoke(new(ItemId, 1, paid));
        var free = FreeBoosts();
        for (var i = 0; i < free.Count; i++)
            boosts?.UseBoost(new(free[i], IsFree: true, i < origins.Count ? origins[i] : null));
        session.Events.OnSecondChanceUsed.Invoke();
        return true;
    }

    /// <summary>Takes a coupon, or coins from a player who has none. Null when he has too little of both.</summary>
    CurrencyAmount? Pay()
    {
        if (currencies == null)
            return null;
        if (currencies.TrySpend(_ticket, GenericOperationSource.SecondChance))
            return _ticket;
        return currencies.TrySpend(Price, GenericOperationSource.SecondChance) ? Price : null;
    }

    /// <summary>The boosts that come with a second chance and help against what has ended the level.</summary>
    public IReadOnlyList<BoostTypeEnum> FreeBoosts() => (_pendingEnd.Reason, _pendingEnd.Sender) switch
    {
        // Whoever has reached the goal wins when the last guest has been served. With new guests, a slow hand would never come to that.
        (LevelEndReason.RunOutMainTime, _) when IsTargetReached => _freeBoostsGoalReached,
        (LevelEndReason.RunOutMainTime or LevelEndReason.RunOutClients, _) => _freeBoostsRunOut,
        (LevelEndReason.ConstraintFailed, nameof(LevelConstraintConfig.Constraints.MissOrderNotAllowed)) => _freeBoostsMissOrder,
        (LevelEndReason.ConstraintFailed, nameof(LevelConstraintConfig.Constraints.FliesNotAllowed)) => _freeBoostsFlies,
        _ => _freeBoostsOther,
    };

    /// <summary>Lets the level end lost. No other second chance is offered in this session.</summary>
    public void Decline()
    {
        _declined = true;
        session.FinishLevel(_pendingEnd.Sender, _pendingEnd.Reason);
    }

    public void RememberEnd(string sender, LevelEndReason reason) => _pendingEnd = new(sender, reason);
}
