namespace Engine;

/// <summary>Shows which part of a long content is visible, and moves it.</summary>
public class Scrollbar : Selectable, IDragHandler, IPossibleDragHandler
{
    [Authored] float _value, _size = 0.2f;
    [Authored] SliderDirection _direction;
    [Authored] RectTransform? _handle;
    float _grip;

    [field: Authored] public Signal<float> Changed { get; set; } = new();

    /// <summary>From 0 at the start to 1 at the end.</summary>
    public float Value { get => _value; set => Set(value, true); }

    /// <summary>The visible part, which is the length of the handle: from 0 to 1.</summary>
    public float Size
    {
        get => _size;
        set
        {
            value = Math.Clamp(value, 0, 1);
            if (_size == value)
                return;
            _size = value;
            Show();
        }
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
        value = Math.Clamp(value, 0, 1);
        if (value == _value || float.IsNaN(value))
            return;
        _value = value;
        Show();
        if (signals)
            Changed.Invoke(value);
    }

    /// <summary>Where the handle begins on the track, counted from the left or from below.</summary>
    float Start => (_direction.IsReversed() ? 1 - _value : _value) * (1 - _size);

    void Show()
    {
        if (!_handle.IsAlive())
            return;
        _direction.Spread(_handle, Start, Start + _size);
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
        if (!MayDrag(e) || _handle is not { Parent: RectTransform track })
            return;
        if (!track.TryScreenToLocal(e.Position, e.Camera, out var local))
            return;
        var at = PhaseOn(track, local);
        // Pressed beside the handle, the bar brings its middle there. A handle may be larger than its part of a long list.
        var isOnHandle = _handle.TryScreenToLocal(e.Position, e.Camera, out var own) && _handle.Rect.Contains(own);
        _grip = isOnHandle ? at - Start : _size / 2;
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
        if (_size >= 1 || _handle is not { Parent: RectTransform track } || !track.TryScreenToLocal(e.Position, e.Camera, out var local))
            return;
        var phase = Math.Clamp((PhaseOn(track, local) - _grip) / (1 - _size), 0, 1);
        Value = _direction.IsReversed() ? 1 - phase : phase;
    }

    float PhaseOn(RectTransform track, Vector2 local)
    {
        var length = _direction.Along(track.Rect.Size);
        return length <= 0 ? 0 : _direction.Along(local - track.Rect.Min) / length;
    }

    public override void OnMove(MoveDirection direction)
    {
        var step = IsInteractable ? _direction.StepTo(direction) : 0;
        if (step == 0)
            base.OnMove(direction);
        else
            Value += step * 0.1f;
    }
}
