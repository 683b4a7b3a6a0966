namespace SVCore;

/// <summary>A control of a device, bound to the action that the player means by it.</summary>
public abstract class InputElement
{
    public InputDevice? Device { get; set; }

    public InputActionType Action { get; set; }

    /// <summary>The device's name of the control: "W", "Space", "Left Stick X".</summary>
    public string Name { get; set; } = "";

    public bool HasAction => Action != InputActionType.ErrorAction;

    public bool IsNamed(string name) => string.Equals(Name, name, StringComparison.InvariantCultureIgnoreCase);

    public abstract float RawValue { get; }

    /// <summary>Takes over the device and the name of another element.</summary>
    public virtual void Assign(InputElement other) =>
        throw new NotSupportedException("InputElement: assign operation for the base classes not allowed!");

    /// <summary>Adds the present value of the control to its action.</summary>
    public abstract void ApplyTo(InputBind bind);

    /// <summary>True when the control went down in this step.</summary>
    public abstract bool IsPressed { get; }

    /// <summary>True when the player has just used the control.</summary>
    public abstract bool HasChanged();

    /// <summary>Reads the present state of the control from the device.</summary>
    public abstract void Tick();

    public virtual bool SameAs(InputElement? other) => other != null && Device == other.Device && IsNamed(other.Name);

    public abstract bool IsReleased { get; }

    public abstract float Value { get; }

    public abstract bool IsHeld { get; }

    public override string ToString() => $"{Name} {Action}";
}
