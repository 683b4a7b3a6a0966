using System.Linq;
using Game.Boosts;
using Game.Config;
using Game.Models;
using SVCore;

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
    static readonly BoostTypeEnum[] _freeBoostsRunOut = [BoostTypeEnum.InviteClients, BoostTypeEnum.InstantCleanup], _freeBoostsFlies = [BoostTypeEnum.InstantCleanup],
        _freeBoostsMissOrder = [BoostTypeEnum.RefillPatience], _freeBoostsOther = [BoostTypeEnum.FreezeClients];

    PendingEnd _pendingEnd;
    bool _declined;

    public readonly record struct PendingEnd(string Sender, LevelEndReason Reason);

    public CurrencyAmount Price { get; } = new(CurrencyTypeEnum.Soft, (int)Math.Round(session.Formulas.EvaluateOrDefault(FormulaId.PriceForSecondChance, 0), MidpointRounding.ToEven));

    /// <summary>More time alone would help nobody: the next guests have to be invited.</summary>
    public bool NeedsGuests => !session.CanServeAnybody();

    /// <summary>In this session.</summary>
    public int UsesCount { get; private set; }

    /// <summary>Whoever only lacks the money is told so: he can get some.</summary>
    public bool CanUse(out SecondChanceStatus status)
    {
        status = _pendingEnd.Reason > LevelEndReason.ConstraintFailed || _declined || currencies == null ? SecondChanceStatus.NotAvailable
            : currencies.Has(Price) || currencies.Has(_ticket) ? SecondChanceStatus.None : SecondChanceStatus.NotEnoughCurrency;
        return status == SecondChanceStatus.None;
    }

    /// <summary>A coupon is spent before any coins.</summary>
    /// <param name="origins">Where each of the boosts comes from.</param>
    public bool Use(IReadOnlyList<IBoostSourceView> origins, out SecondChanceStatus status)
    {
        var paid = currencies == null ? default
            : currencies.TrySpend(_ticket, GenericOperationSource.SecondChance) ? _ticket
            : currencies.TrySpend(Price, GenericOperationSource.SecondChance) ? Price : default;
        status = paid == default ? SecondChanceStatus.NotEnoughCurrency : SecondChanceStatus.None;
        if (paid == default)
            return false;
        UsesCount++;
        session.AddBonusTime(BonusSeconds);
        session.ResetTargetsForSecondChance();
        session.ResetOutcome();
        session.Events.OnVirtualCurrencyPurchase.Invoke(new(ItemId, 1, paid));
        boosts?.UseBoosts(FreeBoosts().Select((boost, i) => new BoostUseRequest(boost, IsFree: true, i < origins.Count ? origins[i] : null)).ToArray());
        session.Events.OnSecondChanceUsed.Invoke();
        return true;
    }

    /// <summary>Against what has ended the level.</summary>
    public IReadOnlyList<BoostTypeEnum> FreeBoosts() => (_pendingEnd.Reason, _pendingEnd.Sender) switch
    {
        (LevelEndReason.RunOutMainTime or LevelEndReason.RunOutClients, _) => _freeBoostsRunOut,
        (LevelEndReason.ConstraintFailed, nameof(LevelConstraintConfig.Constraints.MissOrderNotAllowed)) => _freeBoostsMissOrder,
        (LevelEndReason.ConstraintFailed, nameof(LevelConstraintConfig.Constraints.FliesNotAllowed)) => _freeBoostsFlies,
        _ => _freeBoostsOther,
    };

    /// <summary>The level is lost, and this session offers nothing more.</summary>
    public void Decline()
    {
        _declined = true;
        session.FinishLevel(_pendingEnd.Sender, _pendingEnd.Reason);
    }

    public void RememberEnd(string sender, LevelEndReason reason) => _pendingEnd = new(sender, reason);
}
