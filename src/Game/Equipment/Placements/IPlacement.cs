namespace Game.Equipment;

/// <summary>A place of the restaurant to which the player can send somebody.</summary>
public interface IPlacement
{
    /// <summary>What a tap on the placement is addressed to.</summary>
    string GetId();

    /// <summary>Where the one who serves it stands.</summary>
    PlacementSlotPoint GetAgentCoordinates();

    /// <summary>Where the number of the task is shown that leads here.</summary>
    Vector3 GetCounterPosition();
}
