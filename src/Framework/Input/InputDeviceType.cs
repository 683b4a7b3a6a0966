namespace SVCore;

/// <summary>The kind of a device, which decides what its controls do until the player binds them anew.</summary>
public enum InputDeviceType
{
    Keyboard = 0,
    Mouse = 1,
    ButtonPanel = 2,
    Gamepad = 3,
    Wheel = 4,
    Unknown = 5,
}
