namespace Game.World;

/// <summary>Hears a finger or the mouse button as it goes down on something, when nobody there has taken that touch.</summary>
public interface IRayUntakenReceiver : IRayReceiver
{
    /// <returns>False when the touch is for what stands behind.</returns>
    bool CastUntaken(int fingerId, float x, float y);
}
