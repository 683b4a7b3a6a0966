using System.Diagnostics.CodeAnalysis;

namespace SVCore;

/// <summary>Something that the player holds, touches or presses. It knows its controls by name.</summary>
public class InputDevice
{
    public const int Keyboard = 0, Mouse = 1, OnScreenTouch = 2, Gamepad = 3;

    /// <summary>One of the numbers above; devices of one kind share it.</summary>
    public int Id { get; init; }

    public string Name { get; set; } = "";

    public string DisplayName { get; set; } = "";

    /// <summary>Tells devices of one kind apart.</summary>
    public string LookupName { get; set; } = "";

    /// <summary>The number of its <see cref="InputDeviceType"/> as text, once its controls are bound.</summary>
    public string TypeCode { get; set; } = "";

    /// <summary>Called when all input, or this device alone, is switched off.</summary>
    public Action? OnDisabled { get; set; }

    public Action? OnEnabled { get; set; }

    /// <summary>Once a frame.</summary>
    public virtual void Tick() { }

    public virtual bool TryGetButton(string name, [NotNullWhen(true)] out ButtonState? button)
    {
        button = null;
        return false;
    }
}

/// <summary>A button of a device: asked, it says whether it is held now.</summary>
public sealed class ButtonState(Func<bool> isHeld)
{
    public bool Value => isHeld();
}

/// <summary>How far an axis of a device is moved, as its device last wrote it.</summary>
public sealed class AxisState
{
    public float Value { get; set; }
}

/// <summary>A device with axes. Each has its name at the same place of the other list.</summary>
public class ControllerDevice : InputDevice
{
    public AxisState[] Axes { get; init; } = [];

    public string[] AxisNames { get; init; } = [];
}
