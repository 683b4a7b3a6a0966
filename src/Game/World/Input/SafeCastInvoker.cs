using Varnholt.Tools;

namespace Game.World;

/// <summary>
/// Tells receivers of touches. When a receiver fails, that is logged and counts as if it had taken the touch, so that the game can
/// go on.
/// </summary>
static class SafeCastInvoker
{
    public static bool CastBegin(IRayBeginReceiver receiver, int fingerId, Vector2 point) =>
        Ask((receiver, fingerId, point), static t => t.receiver.CastBegin(t.fingerId, t.point.X, t.point.Y));

    public static bool CastStay(IRayStayReceiver receiver, int fingerId, Vector2 point) =>
        Ask((receiver, fingerId, point), static t => t.receiver.CastStay(t.fingerId, t.point.X, t.point.Y));

    public static bool CastEnd(IRayEndReceiver receiver, int fingerId, Vector2 point) =>
        Ask((receiver, fingerId, point), static t => t.receiver.CastEnd(t.fingerId, t.point.X, t.point.Y));

    public static bool CastHover(IRayHoverReceiver receiver, int fingerId, Vector2 point) =>
        Ask((receiver, fingerId, point), static t => t.receiver.CastHover(t.fingerId, t.point.X, t.point.Y));

    public static bool CastUntaken(IRayUntakenReceiver receiver, int fingerId, Vector2 point) =>
        Ask((receiver, fingerId, point), static t => t.receiver.CastUntaken(t.fingerId, t.point.X, t.point.Y));

    public static void CastClick(IRayClickReceiver receiver, int fingerId, Vector2 point) => Ask((receiver, fingerId, point), static t =>
    {
        t.receiver.CastClick(t.fingerId, t.point.X, t.point.Y);
        return true;
    });

    public static void CastCancelClick(IRayClickReceiver receiver, int fingerId) => Ask((receiver, fingerId), static t =>
    {
        t.receiver.CastCancelClick(t.fingerId);
        return true;
    });

    /// <summary>Calls a receiver. The touch is handed on as a value, so that no call allocates.</summary>
    static bool Ask<T>(T touch, Func<T, bool> ask)
    {
        try
        {
            return ask(touch);
        }
        catch (Exception e)
        {
            Prod.LogException(e);
            return true;
        }
    }
}
