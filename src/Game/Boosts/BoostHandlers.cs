using Engine;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.Startup;
using Game.World;
using SVCore;

namespace Game.Boosts;

/// <summary>Changes one number of the level as long as it is active.</summary>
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

/// <summary>All tables are clean at once.</summary>
public sealed class InstantCleanupBoostHandler(OneShotBoostConfig config) : BoostHandler(config)
{
    public override void Activate() => StartState.Running?.Events.OnInstantCleanRequest.Invoke();

    public override bool HasWork(GameSession session)
    {
        var dirty = new List<TableViewPlacement>();
        session.Tables.GetTablesByCleanState(dirty, CleanState.Dirty, CleanState.Stained);
        return dirty.Count > 0 || session.Toilet.IsDirty;
    }
}

/// <summary>All guests are as patient as when they came.</summary>
public sealed class RefillPatienceBoostHandler(OneShotBoostConfig config) : BoostHandler(config)
{
    public override void Activate() => StartState.Running?.Events.OnPatienceRefillRequest.Invoke();

    public override bool HasWork(GameSession session) => HasGuest(session, static guest => guest.CurrentWish?.PatienceTimer?.CanGainFrom(PatienceTimer.RefillMode.Green) == true);
}

/// <summary>More guests come than the level has planned.</summary>
public sealed class SignalBoost(OneShotBoostConfig config) : BoostHandler(config)
{
    const int Guests = 3;

    public override void Activate() => StartState.Running?.Events.OnExtraClientRequest.Invoke(new GameEvents.ExtraClientRequestArgs(Guests));
}

/// <summary>The waiter holds a dish that everybody takes for his own.</summary>
public sealed class ItemBoostHandler(OneShotBoostConfig config) : BoostHandler(config)
{
    static IAgentHands? Hands => CoreHub.ContextManager.Get<GameSessionContext>() is { IsInitialized: true } session ? session.AgentManager.WaiterHands : null;

    public override bool CanActivate() => Hands is { IsFull: false };

    public override void Activate()
    {
        if (Hands is { } hands && CoreHub.ContextManager.Get<RestaurantContext>().Config?.ItemsDB.Get(ItemCode.Universal) is { } item)
            hands.TryAdd(item);
    }
}

/// <summary>Guests stand still for a while. They do so for the whole time, whatever becomes of the boost.</summary>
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
