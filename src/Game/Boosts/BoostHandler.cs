using Game.Clients;
using Game.Level;

namespace Game.Boosts;

/// <summary>Carries out one use of a boost in a level.</summary>
public abstract class BoostHandler(BaseBoostConfig config)
{
    public BaseBoostConfig Config { get; } = config;

    public virtual void Deactivate() { }

    public abstract void Activate();

    public virtual bool CanActivate() => true;

    /// <summary>True when the boost would change something in the room right now. It can be used without that, but for nothing.</summary>
    public virtual bool HasWork(GameSession session) => true;

    /// <summary>True when a guest in the room meets a condition.</summary>
    protected static bool HasGuest(GameSession session, Predicate<Client> isSo)
    {
        var guests = new List<Client>();
        session.Clients.CopyClientsTo(guests);
        return guests.Exists(isSo);
    }
}
