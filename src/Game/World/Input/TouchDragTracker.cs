using Engine;
using Varnholt.Tools;

namespace Game.World;

/// <summary>Tells a tap from a drag, and lets the camera follow the finger that drags.</summary>
sealed class TouchDragTracker(ZCamera camera)
{
    const float ThresholdMillimetres = 10;
    const float VelocityFollowSpeed = 20;   // a second
    const int NoFinger = int.MaxValue;

    readonly float _threshold = DisplayTools.ConvertMillimetersToPixels(ThresholdMillimetres);
    int _fingerId = NoFinger;
    Vector2 _startPosition;
    Vector2 _velocity;   // pixels a second

    public bool IsDragging { get; private set; }

    /// <summary>True when a drag has begun with this touch.</summary>
    public bool TryBeginDrag(in Touch touch)
    {
        if (IsDragging)
            return false;
        if (touch.Phase == TouchPhase.Began)
            (_fingerId, _startPosition) = (touch.Id, touch.Position);
        else if (touch.Id == _fingerId && !touch.IsDown)
            _fingerId = NoFinger;   // a mouse that was let go moves on
        if (touch.Id != _fingerId || touch.Phase is not (TouchPhase.Moved or TouchPhase.Stationary) || Vector2.Distance(touch.Position, _startPosition) <= _threshold)
            return false;
        (_startPosition, _velocity, IsDragging) = (touch.Position, default, true);
        camera.DragStart();
        return true;
    }

    public void ProcessTouch(in Touch touch)
    {
        if (touch.Id != _fingerId)
            return;
        if (!touch.IsDown)
        {
            Reset();
            return;
        }
        if (Time.UnscaledDelta > 0)
            _velocity = Vector2.Lerp(_velocity, touch.Delta / Time.UnscaledDelta, Math.Clamp(Time.UnscaledDelta * VelocityFollowSpeed, 0, 1));
        camera.DragMove(new(_startPosition - touch.Position, 0));
    }

    /// <summary>Forgets the finger. A camera that it drags is let go.</summary>
    public void Reset()
    {
        _fingerId = NoFinger;
        if (!IsDragging)
            return;
        IsDragging = false;
        camera.DragStop(_velocity);
    }
}
