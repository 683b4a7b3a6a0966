namespace Game.Equipment;

/// <summary>What makes a machine work: nothing, itself, or the waiter.</summary>
public enum ProductionMode
{
    AlwaysAvailable = 0,
    Auto = 1,
    Manual = 2,
}
