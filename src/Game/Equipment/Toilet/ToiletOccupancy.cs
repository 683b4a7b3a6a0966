using Game.Clients;
using Game.World;

namespace Game.Equipment;

/// <summary>Who is in the toilet, and how often it has been used since it was clean.</summary>
sealed record ToiletOccupancy(
    ClientHandle? Occupant = null, WishServiceSession? OccupantToken = null, AgentActionHandle? Cleaner = null, int UseCount = 0)
{
    public bool IsCleaning => Cleaner != null;

    public bool IsBusy => Occupant != null || IsCleaning;

    public ToiletOccupancy WithOccupant(ClientHandle occupant, WishServiceSession token) =>
        this with { Occupant = occupant, OccupantToken = token, UseCount = UseCount + 1 };

    public ToiletOccupancy WithCleaner(AgentActionHandle cleaner) => this with { Cleaner = cleaner, UseCount = 0 };

    public ToiletOccupancy WithoutCleaner() => this with { Cleaner = null, UseCount = 0 };

    public ToiletOccupancy Vacated() => new(UseCount: UseCount);
}
