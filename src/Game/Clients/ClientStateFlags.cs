namespace Game.Clients;

/// <summary>What a guest is seen doing, as the stations say it.</summary>
[Flags]
public enum ClientStateFlags
{
    None = 0,
    Sitting = 1,
    HasOrder = 2,
    HasFood = 4,
    AtTable = 8,
    SittingAtTable = Sitting | AtTable,
}
