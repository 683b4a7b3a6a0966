namespace Engine;

/// <summary>A living particle. Code may read all of a system's particles, change them and write them back.</summary>
public record struct Particle
{
    /// <summary>The place in the world, or in the system's own space if it simulates there.</summary>
    public Vector2 Position;

    /// <summary>Units per second, without what the system adds over the lifetime.</summary>
    public Vector2 Velocity;

    public Vector2 StartSize;
    public Color StartColor;

    /// <summary>Degrees, counter-clockwise, and degrees per second.</summary>
    public float Rotation, Spin;

    /// <summary>Seconds left, and seconds given at birth.</summary>
    public float RemainingLifetime, StartLifetime;

    /// <summary>The part of its life that has passed: 0 at birth, 1 at the end.</summary>
    public readonly float Age => StartLifetime <= 0 ? 1 : Math.Clamp(1 - RemainingLifetime / StartLifetime, 0, 1);
}
