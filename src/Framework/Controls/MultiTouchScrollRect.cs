using Engine;
using Varnholt.Tools;

namespace SVCore;

/// <summary>A scroll view that several fingers move together, by their average.</summary>
public sealed class MultiTouchScrollRect : ScrollRect
{
    MultiTouchDragHandler _fingers = null!;

    protected override void OnWake()
    {
        _fingers = new(base.OnPossibleDrag, base.OnBeginDrag, base.OnDrag, base.OnEndDrag);
        base.OnWake();
    }

    protected override void OnEnable()
    {
        _fingers.Reset();
        base.OnEnable();
    }

    public override void OnPossibleDrag(PointerEvent e) => _fingers.OnInitializePotentialDrag(e);

    public override void OnBeginDrag(PointerEvent e) => _fingers.OnBeginDrag(e);

    public override void OnDrag(PointerEvent e) => _fingers.OnDrag(e);

    public override void OnEndDrag(PointerEvent e) => _fingers.OnEndDrag(e);
}
