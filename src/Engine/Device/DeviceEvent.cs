namespace Engine;

public enum DeviceEventKind
{
    /// <summary>The mouse moved to <see cref="DeviceEvent.Position"/>.</summary>
    MouseMoved,

    /// <summary><see cref="DeviceEvent.Code"/> is the button: 0 left, 1 right, 2 middle.</summary>
    MouseDown,
    MouseUp,

    /// <summary>The mouse left the window.</summary>
    MouseLeft,

    /// <summary><see cref="DeviceEvent.Position"/> is the turn: y away from the player, x to the right.</summary>
    Wheel,

    /// <summary><see cref="DeviceEvent.Code"/> tells fingers apart.</summary>
    TouchDown,
    TouchMoved,
    TouchUp,

    /// <summary>The system took the finger away: no tap may come of it.</summary>
    TouchCancelled,

    /// <summary><see cref="DeviceEvent.Key"/> went down. Held keys come again with <see cref="DeviceEvent.IsRepeat"/>.</summary>
    KeyDown,
    KeyUp,

    /// <summary><see cref="DeviceEvent.Text"/> was typed.</summary>
    TextTyped,

    /// <summary>
    /// A controller's button went down: <see cref="DeviceEvent.Button"/>, and <see cref="DeviceEvent.Code"/> tells controllers apart.
    /// </summary>
    ButtonDown,
    ButtonUp,

    /// <summary>
    /// A controller's stick (<see cref="DeviceEvent.Stick"/>) stands at <see cref="DeviceEvent.Position"/>, -1 to 1 each way, y up.
    /// </summary>
    StickMoved,

    ControllerAdded,
    ControllerRemoved,

    /// <summary>
    /// The player has gone to another window, which may get the release of what he still presses here. The system itself reports keys as
    /// released then.
    /// </summary>
    FocusLost,
}

/// <summary>
/// Something that a device did, in the order in which it happened. Positions are pixels of the <see cref="Screen"/>
/// from its lower left corner.
/// </summary>
public readonly record struct DeviceEvent(DeviceEventKind Kind)
{
    public Vector2 Position { get; init; }
    public int Code { get; init; }
    public Key Key { get; init; }
    public bool IsRepeat { get; init; }
    public string? Text { get; init; }
    public ControllerButton Button { get; init; }
    public ControllerStick Stick { get; init; }
}

public enum ControllerButton
{
    None, South, East, West, North, Back, Guide, Start, LeftStick, RightStick, LeftShoulder, RightShoulder, Up, Down, Left, Right,
}

public enum ControllerStick
{
    Left,
    Right,

    /// <summary>The two triggers: x left, y right, 0 to 1.</summary>
    Triggers,
}
