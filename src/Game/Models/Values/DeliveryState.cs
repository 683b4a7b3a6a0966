namespace Game.Models;

public enum DeliveryState
{
    None = 0,

    /// <summary>The next level is bought and on its way.</summary>
    InProgress = 1,
}
