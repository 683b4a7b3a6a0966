namespace Engine;

public enum SliderDirection
{
    LeftToRight = 0,
    RightToLeft = 1,
    BottomToTop = 2,
    TopToBottom = 3,
}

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
        if (_wholeNumbers) value = MathF.Round(value);
        if (value == _value || float.IsNaN(value)) return;
        _value = value;
        Show();
        if (signals) Changed.Invoke(value);
    }

    int Axis => (int)_direction / 2;

    bool IsReversed => _direction is SliderDirection.RightToLeft or SliderDirection.TopToBottom;

    void Show()
    {
        var at = IsReversed ? 1 - NormalizedValue : NormalizedValue;
        if (_fill.IsAlive()) SetAnchors(_fill, IsReversed ? at : 0, IsReversed ? 1 : at);
        if (_handle.IsAlive()) SetAnchors(_handle, at, at);
    }

    void SetAnchors(RectTransform part, float min, float max)
    {
        part.AnchorMin = Axis == 0 ? new(min, 0) : new(0, min);
        part.AnchorMax = Axis == 0 ? new(max, 1) : new(1, max);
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
        if (!MayDrag(e)) return;
        // Gripped beside its middle, the handle must not jump.
        _grip = 0;
        if (_handle.IsAlive() && _handle.TryScreenToLocal(e.Position, e.Camera, out var inHandle) && _handle.Rect.Contains(inHandle))
            _grip = (Axis == 0 ? inHandle.X - _handle.Rect.Center.X : inHandle.Y - _handle.Rect.Center.Y);
        else Follow(e);
    }

    public void OnDrag(PointerEvent e)
    {
        if (MayDrag(e)) Follow(e);
    }

    bool MayDrag(PointerEvent e) => IsActiveAndEnabled && IsInteractable && e.Button == PointerButton.Left;

    void Follow(PointerEvent e)
    {
        var track = (_handle.IsAlive() ? _handle.Parent : _fill.IsAlive() ? _fill.Parent : Transform) as RectTransform;
        if (track == null || !track.TryScreenToLocal(e.Position, e.Camera, out var local)) return;
        var (start, length, at) = Axis == 0 ? (track.Rect.X, track.Rect.Width, local.X) : (track.Rect.Y, track.Rect.Height, local.Y);
        if (length <= 0) return;
        var phase = Math.Clamp((at - _grip - start) / length, 0, 1);
        NormalizedValue = IsReversed ? 1 - phase : phase;
    }

    public override void OnMove(MoveDirection direction)
    {
        var isAlong = direction is MoveDirection.Left or MoveDirection.Right == (Axis == 0);
        if (!isAlong || !IsInteractable)
        {
            base.OnMove(direction);
            return;
        }
        var step = _wholeNumbers ? 1 : (_maxValue - _minValue) * 0.1f;
        Value += direction is MoveDirection.Right or MoveDirection.Up == !IsReversed ? step : -step;
    }
}
