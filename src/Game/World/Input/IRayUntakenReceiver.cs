namespace Game.World;

/// <summary>Hears a finger or the mouse button as it goes down on something, when nobody there has taken that touch.</summary>
public interface IRayUntakenReceiver : IRayReceiver
{
    void CastUntaken(int fingerId, float x, float y);
}
