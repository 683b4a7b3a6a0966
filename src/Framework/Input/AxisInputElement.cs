using Engine;

namespace SVCore;

/// <summary>
/// An axis of a device, as a value from 0 to 1 and as a button that is down near the end. It takes a clear move to press or release it, so
/// that a trembling hand does neither.
/// </summary>
public sealed class AxisInputElement : InputElement
{
    const float DownAbove = 0.8f, UpBelow = 0.6f;
    const float ClearMove = 0.1f;
    const float FollowSpeed = 0.12f;   // how fast the tracked value follows the axis, a second

    float _value, _tracked;
    bool _isDown, _wasDown;

    public AxisInputElement() { }

    public AxisInputElement(string name, float min, float max, bool invert, InputActionType action)
    {
        Name = name;
        Min = min;
        Max = max;
        Invert = invert;
        Action = action;
    }

    public AxisState? Source { get; set; }

    /// <summary>The value at which the device's axis begins.</summary>
    public float Min { get; set; }

    public float Max { get; set; }

    public bool Invert { get; set; }

    public override float RawValue => Source?.Value ?? 0;

    public override float Value => _value;

    public override bool IsHeld => _isDown;

    public override bool IsPressed => _isDown && !_wasDown;

    public override bool IsReleased => _wasDown && !_isDown;

    public override bool HasChanged()
    {
        if (Math.Abs(RawValue - _tracked) <= ClearMove)
            return false;
        _tracked = RawValue;
        return true;
    }

    public override void Tick()
    {
        var raw = RawValue;
        var step = Time.Delta * FollowSpeed;
        _tracked += Math.Clamp(raw - _tracked, -step, step);
        var clamped = Math.Clamp(raw, Math.Min(Min, Max), Math.Max(Min, Max));
        switch (Device?.Id)
        {
            case InputDevice.OnScreenTouch:
                _value = raw;
                break;
            case InputDevice.Mouse:
                _value = Math.Clamp(_value + clamped * Time.Delta, 0, 1);
                break;
            default:
                var share = Max == Min ? 0 : Math.Abs((clamped - Min) / (Max - Min));
                _value = Math.Clamp(Invert ? 1 - share : share, 0, 1);
                _wasDown = _isDown;
                _isDown = _value > DownAbove || (_isDown && _value >= UpBelow);
                break;
        }
    }

    public override void ApplyTo(InputBind bind)
    {
        var value = bind.ValueMode == InputValueMode.Full ? _value * 2 - 1 : _value;
        bind.SetValue(bind.ResponseCurve?.Invoke(value) ?? value);
        bind.SetPressed(bind.Pressed || IsPressed);
        bind.SetReleased(bind.Released || IsReleased);
    }

    public override void Assign(InputElement other)
    {
        if (other is not AxisInputElement axis)
            return;
        Name = axis.Name;
        Device = axis.Device;
    }

    public override bool SameAs(InputElement? other) => false;
}
