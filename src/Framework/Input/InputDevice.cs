using System.Diagnostics.CodeAnalysis;

namespace SVCore;

/// <summary>Something that the player holds, touches or presses. It knows its controls by name.</summary>
public class InputDevice
{
    public const int Keyboard = 0, Mouse = 1, OnScreenTouch = 2, Gamepad = 3;

    /// <summary>The number of the device's kind, such as <see cref="Gamepad"/>. Devices of one kind share it.</summary>
    public int Id { get; init; }

    public string Name { get; set; } = "";

    public string DisplayName { get; set; } = "";

    /// <summary>Tells devices of one kind apart.</summary>
    public string LookupName { get; set; } = "";

    /// <summary>The number of the device's <see cref="InputDeviceType"/> as text. It is set when the controls are bound.</summary>
    public string TypeCode { get; set; } = "";

    /// <summary>Called when all input, or this device alone, is switched off.</summary>
    public Action? OnDisabled { get; set; }

    public Action? OnEnabled { get; set; }

    /// <summary>Called once a frame.</summary>
    public virtual void Tick() { }

    public virtual bool TryGetButton(string name, [NotNullWhen(true)] out ButtonState? button)
    {
        button = null;
        return false;
    }
}

/// <summary>A button of a device, which tells whether it is held now.</summary>
public sealed class ButtonState(Func<bool> isHeld)
{
    public bool Value => isHeld();
}

/// <summary>How far an axis of a device is moved. The device sets the value.</summary>
public sealed class AxisState
{
    public float Value { get; set; }
}

/// <summary>A device with axes, whose names stand in a second list in the same order.</summary>
public class ControllerDevice : InputDevice
{
    public AxisState[] Axes { get; init; } = [];

    public string[] AxisNames { get; init; } = [];
}
