namespace SVCore;

/// <summary>The actions that any window knows, whatever device the player uses.</summary>
public enum InputActionType : byte
{
    ErrorAction = 0,
    MenuLayerSeparator = 1,
    NavOk = 2,
    NavBack = 3,
    NavUp = 4,
    NavDown = 5,
    NavLeft = 6,
    NavRight = 7,

    /// <summary>Interrupts a level, and goes on with it.</summary>
    Pause = 8,
}
