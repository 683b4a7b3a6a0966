namespace SVCore;

public enum BindDirection
{
    Negative = 0,
    Positive = 1,
}

/// <summary>A key or button of a device. While it is held its value is 1, or -1 when it was bound in the negative direction.</summary>
public sealed class ButtonInputElement : InputElement
{
    float _value;
    bool _isDown, _wasDown;

    public ButtonInputElement() { }

    public ButtonInputElement(string name, InputActionType action, BindDirection direction = BindDirection.Positive)
    {
        Name = name;
        Action = action;
        Direction = direction;
    }

    public BindDirection Direction { get; set; } = BindDirection.Positive;

    /// <summary>The button of the device. Without it the element is never down.</summary>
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
        _value = 0;
        if (_isDown)
            _value = Direction == BindDirection.Positive ? 1 : -1;
    }

    public override void ApplyTo(InputBind bind)
    {
        bind.SetValue(bind.Value + _value);
        bind.SetPressed(bind.Pressed || IsPressed);
        bind.SetReleased(bind.Released || IsReleased);
    }

    public override void Assign(InputElement other)
    {
        if (other is not ButtonInputElement button)
            return;
        Name = button.Name;
        Device = button.Device;
    }

    public override bool SameAs(InputElement? other) => other is ButtonInputElement && base.SameAs(other);
}
