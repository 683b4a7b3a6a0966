namespace Game.Config;

/// <summary>What can be tuned about equipment, items and upgrades.</summary>
public enum EquipmentParameter : byte
{
    Unknown = 0,
    Price = 1,
    Patience = 2,
    Production = 3,
    CleanDuration = 4,
    Slots = 5,
    AssignationPrice = 6,
    StainDelay = 7,
    DirtyCount = 8,
    Tips = 9,
    WorkDuration = 10,
    ClientCapacity = 11,
    DeliveryTime = 100,
    RecommendedLevel = 101,
    LevelLock = 102,
    UpgradePointsPrice = 103,
    SoftPrice = 104,
}
