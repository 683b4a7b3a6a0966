namespace Engine;

public enum PointerChangeKind
{
    Move,
    Down,
    Up,
    Cancel,
    Wheel,
}

/// <summary>A step of a pointer, in the order in which it happened: two taps within a frame stay two taps.</summary>
public readonly record struct PointerChange(PointerChangeKind Kind, int PointerId, Vector2 Position, Vector2 Wheel = default);
