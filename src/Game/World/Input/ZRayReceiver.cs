using Engine;

namespace Game.World;

/// <summary>Raises a signal for each kind of touch on its object. Content says who hears it.</summary>
public sealed class ZRayReceiver : Behaviour, IRayBeginReceiver, IRayStayReceiver, IRayEndReceiver, IRayClickReceiver, IRayHoverReceiver
{
    [Authored] public readonly Signal OnHover = new();
    [Authored] public readonly Signal OnFingerDown = new();
    [Authored] public readonly Signal OnFingerStay = new();
    [Authored] public readonly Signal OnFingerUp = new();
    [Authored] public readonly Signal OnFingerClick = new();
    [Authored] public readonly Signal OnFingerCancelClick = new();

    public bool CastHover(int fingerId, float x, float y) => Tell(OnHover);

    public bool CastBegin(int fingerId, float x, float y) => Tell(OnFingerDown);

    public bool CastStay(int fingerId, float x, float y) => Tell(OnFingerStay);

    public bool CastEnd(int fingerId, float x, float y) => Tell(OnFingerUp);

    public void CastClick(int fingerId, float x, float y) => OnFingerClick.Invoke();

    public void CastCancelClick(int fingerId) => OnFingerCancelClick.Invoke();

    static bool Tell(Signal signal)
    {
        signal.Invoke();
        return true;
    }
}
