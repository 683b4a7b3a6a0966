namespace Game.Models;

/// <summary>
/// Everything that a player can own a number of. The hundreds digit is the <see cref="CurrencyCategory"/>.
/// Saves and configurations hold these numbers: they never change.
/// </summary>
public enum CurrencyTypeEnum
{
    Soft = 1,
    Hard = 2,
    EnhancementCoin = 3,

    GoldenTicket = 100,
    PiggyBankTicket = 101,
    SecondChanceTicket = 102,
    LivesAmulet = 103,
    Candies = 104,
    NoAdsTicket = 105,
    PremiumTicket = 106,

    IncreaseVelocityBoost = 200,
    SpeedUpTimersBoost = 201,
    IncreasePriceBoost = 202,
    IncreasePatienceBoost = 203,

    InstantCleanupBoost = 300,
    RefillPatienceBoost = 301,
    InviteClientBoost = 302,
    UniversalDishBoost = 303,
    FreezeClientsBoost = 304,

    IncreaseVelocityAmulet = 400,
    SpeedUpTimersAmulet = 401,
    IncreasePriceAmulet = 402,
    IncreasePatienceAmulet = 403,

    UpgradePoint1 = 500,
    UpgradePoint2 = 501,
    UpgradePoint3 = 502,
    UpgradePoint4 = 503,
    UpgradePoint5 = 504,
    UpgradePoint6 = 505,
    UpgradePoint7 = 506,
    UpgradePoint8 = 507,
    UpgradePoint9 = 508,

    // Rewards that are shown like currencies and counted nowhere.
    Equipment = 1000,
    SuperEquipment = 1001,
    Cleaner = 1002,
    Patience = 1003,
}
