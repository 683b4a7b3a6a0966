namespace Game.World;

/// <summary>Marks a component that hears of touches in the world. Its object needs a collider.</summary>
public interface IRayReceiver;

// In all these interfaces, x and y are a point of the world, the mouse is the finger -1, and the answer is true when nothing behind
// may hear of the same touch.

/// <summary>Hears a finger that moves or rests over it.</summary>
public interface IRayStayReceiver : IRayReceiver
{
    bool CastStay(int fingerId, float x, float y);
}

/// <summary>Hears a finger that leaves the screen over it, also when the touch was taken from it.</summary>
public interface IRayEndReceiver : IRayReceiver
{
    bool CastEnd(int fingerId, float x, float y);
}

/// <summary>Hears a finger that goes down and up on it. Of every touch that began here it gets either a click or a cancelled one.</summary>
public interface IRayClickReceiver : IRayReceiver
{
    void CastClick(int fingerId, float x, float y);

    void CastCancelClick(int fingerId);
}

/// <summary>Hears a pointer that comes over it without being pressed.</summary>
public interface IRayHoverReceiver : IRayReceiver
{
    bool CastHover(int fingerId, float x, float y);
}
