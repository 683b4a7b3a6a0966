namespace Game.Equipment;

/// <summary>A place of the restaurant to which the player can send somebody.</summary>
public interface IPlacement
{
    /// <summary>The id to which taps on the placement are addressed.</summary>
    string GetId();

    /// <summary>Where the waiter or the administrator stands who works here.</summary>
    PlacementSlotPoint GetAgentCoordinates();

    /// <summary>Where the number of the task that leads here is shown.</summary>
    Vector3 GetCounterPosition();
}
