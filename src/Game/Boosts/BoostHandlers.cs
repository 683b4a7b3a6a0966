using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.World;
using SVCore;

namespace Game.Boosts;

/// <summary>Changes one number of the level as long as the boost works.</summary>
public sealed class ModifierBoost(ModifierBoostConfig config) : BoostHandler(config)
{
    readonly ModifierKind _kind = config.ParameterType;
    IModifier? _modifier;

    public override void Activate()
    {
        var formulas = CoreHub.ContextManager.Get<DatabasesContext>().FormulasEvaluator;
        var value = formulas.Evaluate(config.ValueFormula);
        _modifier = (int)formulas.Evaluate(config.TypeFormula) switch
        {
            1 => new AdditiveModifier(value),
            2 => new MultiplyModifier(value),
            3 => new OverrideModifier(value),
            _ => null,
        };
        if (_modifier != null)
            CoreHub.ContextManager.Get<ModifiersContext>().Add(_modifier, _kind);
    }

    public override void Deactivate()
    {
        if (_modifier != null)
            CoreHub.ContextManager.Get<ModifiersContext>().Remove(_modifier, _kind);
    }
}

/// <summary>Cleans all tables and the toilet at once.</summary>
public sealed class InstantCleanupBoostHandler(OneShotBoostConfig config) : BoostHandler(config)
{
    public override void Activate() => GameEvents.Running?.OnInstantCleanRequest.Invoke();

    public override bool HasWork(GameSession session)
    {
        var dirty = new List<TableViewPlacement>();
        session.Tables.GetTablesByCleanState(dirty, CleanState.Dirty, CleanState.Stained);
        return dirty.Count > 0 || session.Toilet.IsDirty;
    }
}

/// <summary>Makes all guests as patient as they were when they came.</summary>
public sealed class RefillPatienceBoostHandler(OneShotBoostConfig config) : BoostHandler(config)
{
    public override void Activate() => GameEvents.Running?.OnPatienceRefillRequest.Invoke();

    public override bool HasWork(GameSession session) => HasGuest(session, CanGainPatience);

    static bool CanGainPatience(Client guest) => guest.CurrentWish?.PatienceTimer?.CanGainFrom(PatienceTimer.RefillMode.Green) == true;
}

/// <summary>Invites more guests than the level has planned.</summary>
public sealed class SignalBoost(OneShotBoostConfig config) : BoostHandler(config)
{
    const int Guests = 3;

    public override void Activate() => GameEvents.Running?.OnExtraClientRequest.Invoke(new(Guests));
}

/// <summary>Puts a dish into the waiter's hands that every guest takes for the one that he has ordered.</summary>
public sealed class ItemBoostHandler(OneShotBoostConfig config) : BoostHandler(config)
{
    static IAgentHands? Hands =>
        CoreHub.ContextManager.Get<GameSessionContext>() is { IsInitialized: true } session ? session.AgentManager.WaiterHands : null;

    public override bool CanActivate() => Hands is { IsFull: false };

    public override void Activate()
    {
        var dish = CoreHub.ContextManager.Get<RestaurantContext>().Config?.ItemsDB.Get(ItemCode.Universal);
        if (dish != null)
            Hands?.TryAdd(dish);
    }
}

/// <summary>
/// Lets all guests stand still for a while, so that they lose no patience. It lasts its whole time, even if the boosts are reset.
/// </summary>
public sealed class FreezeBoostHandler(OneShotBoostConfig config) : BoostHandler(config)
{
    public override bool HasWork(GameSession session) => HasGuest(session, static guest => guest.IsBlockingLevelFinish.Value);

    public override void Activate()
    {
        var seconds = CoreHub.ContextManager.Get<DatabasesContext>().FormulasEvaluator.Evaluate(FormulaId.FreezeBoostDuration);
        if (CoreHub.ContextManager.Get<GameSessionContext>().GameplayEffects?.Request(FreezeKind.Freeze) is not { } freeze)
            return;
        var timer = new ObservableCountdownTimer(seconds);
        timer.ObserveCompleted(includeDisposal: true).Subscribe(_ =>
        {
            freeze.Dispose();
            timer.Dispose();
        });
    }
}
