namespace SVCore;

/// <summary>What the player can ask of any window, whatever device he uses.</summary>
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
}
