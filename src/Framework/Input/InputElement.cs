namespace SVCore;

/// <summary>One control of one device, bound to what the player means by it.</summary>
public abstract class InputElement
{
    public InputDevice? Device { get; set; }

    public InputActionType Action { get; set; }

    /// <summary>What the device calls the control: "W", "Space", "Left Stick X".</summary>
    public string Name { get; set; } = "";

    public bool HasAction => Action != InputActionType.ErrorAction;

    public bool IsNamed(string name) => string.Equals(Name, name, StringComparison.InvariantCultureIgnoreCase);

    public abstract float RawValue { get; }

    /// <summary>Takes over which control of which device another element is.</summary>
    public virtual void Assign(InputElement other) =>
        throw new NotSupportedException("InputElement: assign operation for the base classes not allowed!");

    /// <summary>Adds what the control does now to its action.</summary>
    public abstract void ApplyTo(InputBind bind);

    /// <summary>Went down in this step.</summary>
    public abstract bool IsPressed { get; }

    /// <summary>The player has just used it.</summary>
    public abstract bool HasChanged();

    /// <summary>Looks at the device.</summary>
    public abstract void Tick();

    public virtual bool SameAs(InputElement? other) => other != null && Device == other.Device && IsNamed(other.Name);

    public abstract bool IsReleased { get; }

    public abstract float Value { get; }

    public abstract bool IsHeld { get; }

    public override string ToString() => $"{Name} {Action}";
}
