namespace Engine;

/// <summary>Chooses a number by dragging. The fill and the handle are moved by their anchors.</summary>
public class Slider : Selectable, IDragHandler, IPossibleDragHandler
{
    [Authored] float _minValue, _maxValue = 1, _value;
    [Authored] bool _wholeNumbers;
    [Authored] SliderDirection _direction;
    [Authored] RectTransform? _fill, _handle;
    float _grip;

    [field: Authored] public Signal<float> Changed { get; set; } = new();

    public float MinValue
    {
        get => _minValue;
        set
        {
            _minValue = value;
            Set(_value, true);
        }
    }

    public float MaxValue
    {
        get => _maxValue;
        set
        {
            _maxValue = value;
            Set(_value, true);
        }
    }

    public bool WholeNumbers
    {
        get => _wholeNumbers;
        set
        {
            _wholeNumbers = value;
            Set(_value, true);
        }
    }

    public float Value { get => _value; set => Set(value, true); }

    /// <summary>The value as a part of its range.</summary>
    public float NormalizedValue
    {
        get => _maxValue == _minValue ? 0 : Math.Clamp((_value - _minValue) / (_maxValue - _minValue), 0, 1);
        set => Value = _minValue + (_maxValue - _minValue) * value;
    }

    public SliderDirection Direction
    {
        get => _direction;
        set
        {
            _direction = value;
            Show();
        }
    }

    /// <summary>Grows with the value inside its parent.</summary>
    public RectTransform? Fill
    {
        get => _fill;
        set
        {
            _fill = value;
            Show();
        }
    }

    /// <summary>Moves with the value inside its parent.</summary>
    public RectTransform? Handle
    {
        get => _handle;
        set
        {
            _handle = value;
            Show();
        }
    }

    public void SetWithoutSignal(float value) => Set(value, false);

    void Set(float value, bool signals)
    {
        value = Math.Clamp(value, Math.Min(_minValue, _maxValue), Math.Max(_minValue, _maxValue));
        if (_wholeNumbers)
            value = MathF.Round(value);
        if (value == _value || float.IsNaN(value))
            return;
        _value = value;
        Show();
        if (signals)
            Changed.Invoke(value);
    }

    void Show()
    {
        var isReversed = _direction.IsReversed();
        var at = isReversed ? 1 - NormalizedValue : NormalizedValue;
        if (_fill.IsAlive())
            _direction.Spread(_fill, isReversed ? at : 0, isReversed ? 1 : at);
        if (_handle.IsAlive())
            _direction.Spread(_handle, at, at);
    }

    protected internal override void OnEnable()
    {
        base.OnEnable();
        Show();
    }

    public void OnPossibleDrag(PointerEvent e) => e.UsesDragThreshold = false;

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        if (!MayDrag(e))
            return;
        // Gripped beside its middle, the handle must not jump.
        _grip = 0;
        if (_handle.IsAlive() && _handle.TryScreenToLocal(e.Position, e.Camera, out var inHandle) && _handle.Rect.Contains(inHandle))
            _grip = _direction.Along(inHandle - _handle.Rect.Center);
        else
            Follow(e);
    }

    public void OnDrag(PointerEvent e)
    {
        if (MayDrag(e))
            Follow(e);
    }

    bool MayDrag(PointerEvent e) => IsActiveAndEnabled && IsInteractable && e.Button == PointerButton.Left;

    void Follow(PointerEvent e)
    {
        var track = (_handle.IsAlive() ? _handle.Parent : _fill.IsAlive() ? _fill.Parent : Transform) as RectTransform;
        if (track == null || !track.TryScreenToLocal(e.Position, e.Camera, out var local))
            return;
        var length = _direction.Along(track.Rect.Size);
        if (length <= 0)
            return;
        var phase = Math.Clamp((_direction.Along(local - track.Rect.Min) - _grip) / length, 0, 1);
        NormalizedValue = _direction.IsReversed() ? 1 - phase : phase;
    }

    public override void OnMove(MoveDirection direction)
    {
        var step = IsInteractable ? _direction.StepTo(direction) : 0;
        if (step == 0)
            base.OnMove(direction);
        else
            Value += step * (_wholeNumbers ? 1 : (_maxValue - _minValue) * 0.1f);
    }
}
