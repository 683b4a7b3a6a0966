using Engine;

namespace Varnholt.Tools;

/// <summary>
/// Makes one drag of those of several fingers: it moves by their average, and a finger that joins or leaves does not
/// make it jump. The owner passes all its drag events here and gets those of the combined pointer.
/// </summary>
/// <param name="onInitializePotentialDrag">Called when a first finger has touched; it may become a drag.</param>
public sealed class MultiTouchDragHandler(
    Action<PointerEvent> onInitializePotentialDrag,
    Action<PointerEvent>? onBeginDrag = null,
    Action<PointerEvent>? onDrag = null,
    Action<PointerEvent>? onEndDrag = null)
{
    public const int CombinedPointerId = 1;

    readonly HashSet<int> _touches = [];
    readonly PointerEvent _combined = new() { PointerId = CombinedPointerId, Button = PointerButton.Left, IsDragging = true };
    Vector2 _position;

    public void Reset() => _touches.Clear();

    public void OnInitializePotentialDrag(PointerEvent e)
    {
        if (_touches.Count == 0)
            onInitializePotentialDrag(CreateMultiTouchEvent(e, e.Position, e.Delta));
    }

    public void OnBeginDrag(PointerEvent e)
    {
        _touches.Add(e.PointerId);
        if (_touches.Count == 1)
            Begin(e);
        else
            Move(e, e.Delta / _touches.Count, onDrag);
    }

    public void OnDrag(PointerEvent e)
    {
        if (_touches.Add(e.PointerId) && _touches.Count == 1)
            Begin(e);
        else
            Move(e, e.Delta / _touches.Count, onDrag);
    }

    public void OnEndDrag(PointerEvent e)
    {
        var delta = e.Delta / Math.Max(_touches.Count, 1);
        _touches.Remove(e.PointerId);
        Move(e, delta, _touches.Count > 0 ? onDrag : onEndDrag);
    }

    void Begin(PointerEvent e)
    {
        _position = e.Position;
        onBeginDrag?.Invoke(CreateMultiTouchEvent(e, _position, e.Delta));
    }

    void Move(PointerEvent e, Vector2 delta, Action<PointerEvent>? tell)
    {
        _position += delta;
        tell?.Invoke(CreateMultiTouchEvent(e, _position, delta));
    }

    /// <summary>The event of the combined pointer. It is the same record each time, valid until the next event.</summary>
    public PointerEvent CreateMultiTouchEvent(PointerEvent e, Vector2 position, Vector2 delta)
    {
        (_combined.Current, _combined.Press) = (e.Current, e.Press);
        (_combined.Position, _combined.Delta) = (position, delta);
        return _combined;
    }
}
