namespace SVCore;

public enum BindDirection
{
    Negative = 0,
    Positive = 1,
}

/// <summary>A key or button. While it is held it counts 1, or -1 when it was bound the other way round.</summary>
public sealed class ButtonInputElement : InputElement
{
    float _value;
    bool _isDown, _wasDown;

    public ButtonInputElement() { }

    public ButtonInputElement(string name, InputActionType action, BindDirection direction = BindDirection.Positive) =>
        (Name, Action, Direction) = (name, action, direction);

    public BindDirection Direction { get; set; } = BindDirection.Positive;

    /// <summary>The device's own button; without one the element is never down.</summary>
    public ButtonState? Source { get; set; }

    public override float RawValue => _value;

    public override float Value => _value;

    public override bool IsHeld => _isDown;

    public override bool IsPressed => _isDown && !_wasDown;

    public override bool IsReleased => _wasDown && !_isDown;

    public override bool HasChanged() => _isDown != _wasDown;

    public override void Tick()
    {
        _wasDown = _isDown;
        _isDown = Source is { Value: true };
        _value = !_isDown ? 0 : Direction == BindDirection.Positive ? 1 : -1;
    }

    public override void ApplyTo(InputBind bind)
    {
        bind.SetValue(bind.Value + _value);
        bind.SetPressed(bind.Pressed || IsPressed);
        bind.SetReleased(bind.Released || IsReleased);
    }

    public override void Assign(InputElement other)
    {
        if (other is ButtonInputElement button)
            (Name, Device) = (button.Name, button.Device);
    }

    public override bool SameAs(InputElement? other) => other is ButtonInputElement && base.SameAs(other);
}
