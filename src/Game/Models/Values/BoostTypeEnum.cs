namespace Game.Models;

/// <summary>
/// Help that a player can call. Those below 10 change a number for a whole level and can also be kept up by an amulet;
/// the others act at once, while the level runs.
/// </summary>
public enum BoostTypeEnum
{
    Unknown = 0,
    IncreaseVelocity = 1,
    SpeedUpTimers = 2,
    IncreasePrice = 3,
    IncreasePatience = 4,

    InstantCleanup = 10,
    RefillPatience = 11,
    InviteClients = 12,
    UniversalDish = 13,
    FreezeClients = 14,
}
