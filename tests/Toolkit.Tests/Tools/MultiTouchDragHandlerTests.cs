/*
 * Checks the handler that merges several fingers into one drag. The four callbacks write what they
 * were told as short texts into _told, with pointer id and X position, so a test compares the
 * whole sequence at once, including calls that must not happen.
 */
using Engine;
using Varnholt.Tools;

namespace Toolkit.Tests.Tools;

public class MultiTouchDragHandlerTests : ToolkitTest
{
    readonly List<string> _told = [];
    readonly MultiTouchDragHandler _handler;

    public MultiTouchDragHandlerTests() => _handler = new(Tell("possible"), Tell("begin"), Tell("drag"), Tell("end"));

    Action<PointerEvent> Tell(string what) => e => _told.Add($"{what} {e.PointerId} {e.Position.X}");

    static PointerEvent Finger(int id, float x, float delta = 0) => new() { PointerId = id, Position = new(x, 0), Delta = new(delta, 0) };

    /// <summary>
    /// The second finger causes neither another begin nor a jump to the average position of 200.
    /// Movement is shared instead: 10 units of one finger among two move the drag by 5, from 100 to
    /// 105. Lifting the first finger leaves the position at 110.
    /// </summary>
    [Fact]
    public void Two_fingers_drag_by_their_average_and_end_with_the_last()
    {
        _handler.OnInitializePotentialDrag(Finger(7, 100));
        _handler.OnBeginDrag(Finger(7, 100));
        _handler.OnInitializePotentialDrag(Finger(8, 300));
        _handler.OnBeginDrag(Finger(8, 300));
        _handler.OnDrag(Finger(7, 110, 10));
        _handler.OnDrag(Finger(8, 310, 10));
        _handler.OnEndDrag(Finger(7, 110));
        _handler.OnEndDrag(Finger(8, 310));
        Assert.Equal(["possible 1 100", "begin 1 100", "drag 1 100", "drag 1 105", "drag 1 110", "drag 1 110", "end 1 110"], _told);
    }

    /// <summary>
    /// The first movement stands in for the missed beginning and is not reported as a drag as well.
    /// </summary>
    [Fact]
    public void A_drag_whose_beginning_was_missed_begins_late()
    {
        _handler.OnDrag(Finger(7, 50, 5));
        _handler.OnDrag(Finger(7, 60, 10));
        Assert.Equal(["begin 1 50", "drag 1 60"], _told);
    }
}
