using Engine;
using Varnholt.Tools;

namespace Game.World;

/// <summary>Tells a tap from a drag, and lets the camera follow the finger that drags.</summary>
sealed class TouchDragTracker(ZCamera camera)
{
    const float ThresholdMillimetres = 10;
    const float VelocityFollowSpeed = 20;   // how quickly the measured speed follows that of the finger, a second
    const int NoFinger = int.MaxValue;

    readonly float _threshold = DisplayTools.ConvertMillimetersToPixels(ThresholdMillimetres);
    int _fingerId = NoFinger;
    Vector2 _startPosition;
    Vector2 _velocity;   // pixels a second

    public bool IsDragging { get; private set; }

    /// <summary>Begins a drag when the finger has moved far enough. True when this touch has begun one.</summary>
    public bool TryBeginDrag(in Touch touch)
    {
        if (IsDragging)
            return false;
        if (touch.Phase == TouchPhase.Began)
        {
            _fingerId = touch.Id;
            _startPosition = touch.Position;
        }
        else if (touch.Id == _fingerId && !touch.IsDown)
            _fingerId = NoFinger;   // a mouse that was let go moves on
        var isHeld = touch.Id == _fingerId && touch.Phase is TouchPhase.Moved or TouchPhase.Stationary;
        if (!isHeld || Vector2.Distance(touch.Position, _startPosition) <= _threshold)
            return false;
        IsDragging = true;
        _startPosition = touch.Position;
        _velocity = default;
        camera.DragStart();
        return true;
    }

    /// <summary>Moves the camera with the finger that drags it.</summary>
    public void ProcessTouch(in Touch touch)
    {
        if (touch.Id != _fingerId)
            return;
        if (!touch.IsDown)
        {
            Reset();
            return;
        }
        var seconds = Time.UnscaledDelta;
        if (seconds > 0)
            _velocity = Vector2.Lerp(_velocity, touch.Delta / seconds, Math.Clamp(seconds * VelocityFollowSpeed, 0, 1));
        camera.DragMove(new(_startPosition - touch.Position, 0));
    }

    /// <summary>Forgets the finger, and lets the camera go if it was being dragged.</summary>
    public void Reset()
    {
        _fingerId = NoFinger;
        if (!IsDragging)
            return;
        IsDragging = false;
        camera.DragStop(_velocity);
    }
}
