namespace Game.World;

/// <summary>Marks what the player can touch in the world. It stands beside a collider.</summary>
public interface IRayReceiver;

// In all of them x and y are a point of the world, and the answer is true when nothing behind may hear of the same touch.
// The finger of the mouse has the number -1.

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
