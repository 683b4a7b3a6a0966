using System.Diagnostics.CodeAnalysis;
using Engine;

namespace SVCore;

public sealed class KeyboardDevice : InputDevice
{
    public KeyboardDevice()
    {
        Id = Keyboard;
        Name = DisplayName = LookupName = TypeCode = "Keyboard";
    }

    /// <param name="name">The name of a key, in capitals or not: "W", "Space", "LeftArrow".</param>
    public override bool TryGetButton(string name, [NotNullWhen(true)] out ButtonState? button)
    {
        button = null;
        if (!Input.TryParseKey(name, out var key))
            return false;
        // A key that goes down and up between two frames is not held, but was pressed all the same.
        button = new(() => Input.HasKeyboard && (Input.IsHeld(key) || Input.WasPressed(key)));
        return true;
    }
}

public sealed class MouseDevice : ControllerDevice
{
    public MouseDevice()
    {
        Id = Mouse;
        Name = DisplayName = LookupName = TypeCode = "Mouse";
    }
}

/// <summary>All connected game controllers, which act as one.</summary>
public sealed class GamepadDevice : ControllerDevice
{
    public GamepadDevice()
    {
        Id = Gamepad;
        Name = DisplayName = LookupName = "Gamepad";
        AxisNames = ["Left Stick X", "Left Stick Y", "Right Stick X", "Right Stick Y"];
        Axes = [new(), new(), new(), new()];
    }

    public override void Tick()
    {
        var left = Input.Stick(ControllerStick.Left);
        Axes[0].Value = left.X;
        Axes[1].Value = left.Y;
        var right = Input.Stick(ControllerStick.Right);
        Axes[2].Value = right.X;
        Axes[3].Value = right.Y;
    }

    /// <param name="name">The name of a button by its place: "South", "East", "Up", "LeftShoulder".</param>
    public override bool TryGetButton(string name, [NotNullWhen(true)] out ButtonState? button)
    {
        button = null;
        if (!Enum.TryParse<ControllerButton>(name, ignoreCase: true, out var which))
            return false;
        if (which == ControllerButton.None || !Enum.IsDefined(which))
            return false;
        button = new(() => Input.IsHeld(which) || Input.WasPressed(which));
        return true;
    }
}
