namespace Game.Equipment;

/// <summary>Whether a waiter can take something from a machine. The lower, the better.</summary>
public enum MachinePickUpResult
{
    Success = 0,
    InventoryIsFull = 1,

    /// <summary>He carries nothing that goes with it.</summary>
    UselessIngredient = 2,
    NothingToPickUp = 3,
}
