using Engine;

namespace Game.World;

/// <summary>Something in the world that answers as soon as it is touched.</summary>
public sealed class WorldClickTrigger : Behaviour, IRayBeginReceiver
{
    [Authored] public readonly Signal OnClick = new();

    public bool CastBegin(int fingerId, float x, float y)
    {
        OnClick.Invoke();
        return true;
    }
}
