namespace Engine;

/// <summary>Chooses a number by dragging. The fill and the handle are moved by their anchors.</summary>
public class Slider : TrackControl
{
    [Authored] float _minValue, _maxValue = 1, _value;
    [Authored] bool _wholeNumbers;
    [Authored] RectTransform? _fill;
    float _grip;

    public float MinValue
    {
        get => _minValue;
        set
        {
            _minValue = value;
            Set(_value);
        }
    }

    public float MaxValue
    {
        get => _maxValue;
        set
        {
            _maxValue = value;
            Set(_value);
        }
    }

    public float Value { get => _value; set => Set(value); }

    /// <summary>The value as a part of its range.</summary>
    public float NormalizedValue
    {
        get => _maxValue == _minValue ? 0 : Math.Clamp((_value - _minValue) / (_maxValue - _minValue), 0, 1);
        set => Value = _minValue + (_maxValue - _minValue) * value;
    }

    /// <summary>The bar that grows with the value inside its parent.</summary>
    public RectTransform? Fill
    {
        get => _fill;
        set
        {
            _fill = value;
            Show();
        }
    }

    void Set(float value)
    {
        value = Math.Clamp(value, Math.Min(_minValue, _maxValue), Math.Max(_minValue, _maxValue));
        if (_wholeNumbers)
            value = MathF.Round(value);
        if (value == _value || float.IsNaN(value))
            return;
        _value = value;
        Show();
        Changed.Invoke(value);
    }

    private protected override void Show()
    {
        var isReversed = Direction.IsReversed();
        var at = isReversed ? 1 - NormalizedValue : NormalizedValue;
        if (_fill.IsAlive())
            Direction.Spread(_fill, isReversed ? at : 0, isReversed ? 1 : at);
        if (Handle.IsAlive())
            Direction.Spread(Handle, at, at);
    }

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        if (!MayDrag(e))
            return;
        // Gripped beside its middle, the handle must not jump.
        _grip = 0;
        if (Handle.IsAlive() && Handle.TryScreenToLocal(e.Position, e.Camera, out var inHandle) && Handle.Rect.Contains(inHandle))
            _grip = Direction.Along(inHandle - Handle.Rect.Center);
        else
            Follow(e);
    }

    private protected override void Follow(PointerEvent e)
    {
        var track = (Handle.IsAlive() ? Handle.Parent : _fill.IsAlive() ? _fill.Parent : Transform) as RectTransform;
        if (track == null || !track.TryScreenToLocal(e.Position, e.Camera, out var local))
            return;
        var length = Direction.Along(track.Rect.Size);
        if (length <= 0)
            return;
        var phase = Math.Clamp((Direction.Along(local - track.Rect.Min) - _grip) / length, 0, 1);
        NormalizedValue = Direction.IsReversed() ? 1 - phase : phase;
    }

    public override void OnMove(MoveDirection direction)
    {
        var step = IsInteractable ? Direction.StepTo(direction) : 0;
        if (step == 0)
            base.OnMove(direction);
        else
            Value += step * (_wholeNumbers ? 1 : (_maxValue - _minValue) * 0.1f);
    }
}
