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

    /// <summary>Its controls are named like keys: "W", "Space", "LeftArrow", in any case.</summary>
    public override bool TryGetButton(string name, [NotNullWhen(true)] out ButtonState? button)
    {
        // A key that goes down and up between two frames was pressed all the same.
        button = Input.TryParseKey(name, out var key) ? new(() => Input.HasKeyboard && (Input.IsHeld(key) || Input.WasPressed(key))) : null;
        return button != null;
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

/// <summary>The game controller: however many are connected, they act as one.</summary>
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
        var (left, right) = (Input.Stick(ControllerStick.Left), Input.Stick(ControllerStick.Right));
        (Axes[0].Value, Axes[1].Value, Axes[2].Value, Axes[3].Value) = (left.X, left.Y, right.X, right.Y);
    }

    /// <summary>Its buttons are named by their place: "South", "East", "Up", "LeftShoulder".</summary>
    public override bool TryGetButton(string name, [NotNullWhen(true)] out ButtonState? button)
    {
        button = Enum.TryParse<ControllerButton>(name, true, out var which) && which != ControllerButton.None && Enum.IsDefined(which)
            ? new(() => Input.IsHeld(which) || Input.WasPressed(which))
            : null;
        return button != null;
    }
}
