namespace Engine;

/// <summary>Shows which part of a long content is visible, and moves it.</summary>
public class Scrollbar : TrackControl
{
    [Authored] float _value, _size = 0.2f;
    float _grip;

    /// <summary>How far the content is scrolled, from 0 at the start to 1 at the end.</summary>
    public float Value { get => _value; set => Set(value); }

    /// <summary>The visible part of the content, from 0 to 1, which is the length of the handle.</summary>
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

    void Set(float value)
    {
        value = Math.Clamp(value, 0, 1);
        if (value == _value || float.IsNaN(value))
            return;
        _value = value;
        Show();
        Changed.Invoke(value);
    }

    /// <summary>Where the handle begins on the track, counted from the left or from below.</summary>
    float Start => (Direction.IsReversed() ? 1 - _value : _value) * (1 - _size);

    private protected override void Show()
    {
        if (!Handle.IsAlive())
            return;
        Direction.Spread(Handle, Start, Start + _size);
    }

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        if (!MayDrag(e) || Handle is not { Parent: RectTransform track })
            return;
        if (!track.TryScreenToLocal(e.Position, e.Camera, out var local))
            return;
        var at = PhaseOn(track, local);
        // Pressed beside the handle, the bar brings its middle there. A handle may be larger than its part of a long list.
        var isOnHandle = Handle.TryScreenToLocal(e.Position, e.Camera, out var own) && Handle.Rect.Contains(own);
        _grip = isOnHandle ? at - Start : _size / 2;
        Follow(e);
    }

    private protected override void Follow(PointerEvent e)
    {
        if (_size >= 1 || Handle is not { Parent: RectTransform track } || !track.TryScreenToLocal(e.Position, e.Camera, out var local))
            return;
        var phase = Math.Clamp((PhaseOn(track, local) - _grip) / (1 - _size), 0, 1);
        Value = Direction.IsReversed() ? 1 - phase : phase;
    }

    float PhaseOn(RectTransform track, Vector2 local)
    {
        var length = Direction.Along(track.Rect.Size);
        return length <= 0 ? 0 : Direction.Along(local - track.Rect.Min) / length;
    }

    public override void OnMove(MoveDirection direction)
    {
        var step = IsInteractable ? Direction.StepTo(direction) : 0;
        if (step == 0)
            base.OnMove(direction);
        else
            Value += step * 0.1f;
    }
}
