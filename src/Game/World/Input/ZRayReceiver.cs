using Engine;

namespace Game.World;

/// <summary>Tells other objects of the scene about touches on this one; content says whom.</summary>
public sealed class ZRayReceiver : Behaviour, IRayBeginReceiver, IRayStayReceiver, IRayEndReceiver, IRayClickReceiver, IRayHoverReceiver
{
    [Authored] public readonly Signal OnHover = new(), OnFingerDown = new(), OnFingerStay = new(), OnFingerUp = new(), OnFingerClick = new(), OnFingerCancelClick = new();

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
