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

    /// <summary>The guest is behind a closed door. He is not drawn, for his hat would stick out at its side.</summary>
    Indoors = 16,

    SittingAtTable = Sitting | AtTable,
}
