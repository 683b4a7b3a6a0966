using Game.Clients;
using Game.Level;

namespace Game.Boosts;

/// <summary>One use of a boost in a level.</summary>
public abstract class BoostHandler(BaseBoostConfig config)
{
    public BaseBoostConfig Config { get; } = config;

    public virtual void Deactivate() { }

    public abstract void Activate();

    public virtual bool CanActivate() => true;

    /// <summary>There is something in the room that the boost would change right now. It works without that too, but for nothing.</summary>
    public virtual bool HasWork(GameSession session) => true;

    /// <summary>Somebody is in the room of whom this is true.</summary>
    protected static bool HasGuest(GameSession session, Predicate<Client> isSo)
    {
        var guests = new List<Client>();
        session.Clients.CopyClientsTo(guests);
        return guests.Exists(isSo);
    }
}
