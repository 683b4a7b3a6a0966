using Engine;

namespace Game.World;

/// <summary>Raises a signal as soon as its object is touched, without waiting for the end of the click.</summary>
public sealed class WorldClickTrigger : Behaviour, IRayBeginReceiver
{
    [Authored] public readonly Signal OnClick = new();

    public bool CastBegin(int fingerId, float x, float y)
    {
        OnClick.Invoke();
        return true;
    }
}
