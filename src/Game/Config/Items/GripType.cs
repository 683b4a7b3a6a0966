namespace Game.Config;

/// <summary>How a waiter carries an item.</summary>
public enum GripType
{
    Tray = 0,
    Hands = 1,
}
