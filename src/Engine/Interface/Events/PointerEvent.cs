namespace Engine;

public enum PointerButton
{
    Left = 0,
    Right = 1,
    Middle = 2,
}

/// <summary>What a ray of the pointer met. The first of a list is the one that the player sees on top.</summary>
public readonly record struct PointerHit(SceneObject? Object, Raycaster? Caster, Vector3 WorldPosition = default, float Distance = 0)
{
    public bool IsValid => Object.IsAlive();

    /// <summary>Whether a filter refused the pointer but lets nothing behind it have it either: nobody gets events.</summary>
    public bool IsSwallowed { get; init; }

    /// <summary>The place in the drawing order; higher is nearer to the player.</summary>
    public long Order { get; init; }
}

/// <summary>
/// One pointer, a mouse button or a finger, and what it is doing. The same record accompanies it from press to release.
/// </summary>
public class PointerEvent
{
    public const int MouseLeft = -1;
    public const int MouseRight = -2;
    public const int MouseMiddle = -3;

    /// <summary>The finger's number, or one of the constants above.</summary>
    public int PointerId { get; set; } = MouseLeft;

    public PointerButton Button { get; set; }

    /// <summary>The place of the pointer in pixels of the screen from its lower left corner, like all that follow.</summary>
    public Vector2 Position { get; set; }

    /// <summary>The way of the pointer since the last event.</summary>
    public Vector2 Delta { get; set; }

    public Vector2 PressPosition { get; set; }

    public Vector2 ScrollDelta { get; set; }

    /// <summary>What is under the pointer now.</summary>
    public PointerHit Current { get; set; }

    /// <summary>What was under the pointer when it was pressed.</summary>
    public PointerHit Press { get; set; }

    /// <summary>The camera through which the pressed object, else the one under the pointer, is seen.</summary>
    public Camera? Camera => (Press.IsValid ? Press : Current).Caster?.Camera;

    /// <summary>The object that was told about the press.</summary>
    public SceneObject? Pressed { get; set; }

    /// <summary>How large the pressed object was at that moment: its scale in the world.</summary>
    internal float PressedScale { get; set; } = 1;

    /// <summary>The object that is told about the drag.</summary>
    public SceneObject? Dragged { get; set; }

    public bool IsDragging { get; set; }

    /// <summary>What the press clicks if it ends there. Nothing when it did not count, or was dragged away.</summary>
    internal SceneObject? Clickable { get; set; }

    internal double PressTime { get; set; }

    /// <summary>Whether a drag begins only after some way. Set to false by whoever wants to be dragged from the first pixel on.</summary>
    public bool UsesDragThreshold { get; set; } = true;

    public bool IsScrolling => ScrollDelta != Vector2.Zero;

    /// <summary>Whether a handler has taken care of the event, which others may want to know.</summary>
    public bool IsUsed { get; private set; }

    public void Use() => IsUsed = true;

    internal void Renew() => IsUsed = false;

    internal SceneObject? Entered { get; set; }

    /// <summary>The objects that were told that the pointer came: the entered one and those above it, which may outlive it.</summary>
    internal List<SceneObject> Inside { get; } = [];
}
