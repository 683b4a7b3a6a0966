namespace Game.World;

/// <summary>Hears a finger or the mouse button as it goes down.</summary>
public interface IRayBeginReceiver : IRayReceiver
{
    /// <summary>True when nothing behind it may hear of the same touch.</summary>
    bool CastBegin(int fingerId, float x, float y);
}
