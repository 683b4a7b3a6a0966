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

    /// <summary>Behind a closed door, where hats and hair would stick out at the sides.</summary>
    Indoors = 16,
    SittingAtTable = Sitting | AtTable,
}
