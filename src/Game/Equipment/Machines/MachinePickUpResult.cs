namespace Game.Equipment;

/// <summary>Whether a waiter can take something from a machine. Lower values are better.</summary>
public enum MachinePickUpResult
{
    Success = 0,
    InventoryIsFull = 1,

    /// <summary>The waiter carries nothing that goes with the ingredient.</summary>
    UselessIngredient = 2,
    NothingToPickUp = 3,
}
