using Engine;

namespace Game.World;

/// <summary>How views of people see the one who walks them.</summary>
public abstract class NavigationAgent : Behaviour
{
    /// <summary>Who is switched off stands wherever somebody else puts him.</summary>
    public new abstract bool Enabled { get; set; }

    /// <summary>Units a second; 0 stands still.</summary>
    public abstract float MaxSpeed { get; set; }

    public abstract bool CanMove { get; set; }

    /// <summary>In a straight line; 0 when there is nowhere to go.</summary>
    public abstract float DistanceToMove { get; }

    public abstract Vector2 Velocity { get; }

    public abstract void SetTarget(Vector3 position);

    /// <summary>Takes him there at once.</summary>
    public abstract void SetPosition(Vector3 position);

    /// <param name="arrive">He jumps to where he was going, and has arrived.</param>
    public abstract void Stop(bool arrive);

    public abstract bool IsTargetReached { get; }

    public abstract bool IsPaused { get; }
}
