using Engine;

namespace Game.World;

/// <summary>Lets a guest or one of the staff walk.</summary>
public abstract class NavigationAgent : Behaviour
{
    /// <summary>True while this decides where the person stands. When it is false, others can move him.</summary>
    public new abstract bool Enabled { get; set; }

    /// <summary>The speed of the person, in units a second.</summary>
    public abstract float MaxSpeed { get; set; }

    public abstract bool CanMove { get; set; }

    /// <summary>How far it is to the target in a straight line. 0 when the person has arrived.</summary>
    public abstract float DistanceToMove { get; }

    public abstract Vector2 Velocity { get; }

    public abstract void SetTarget(Vector3 position);

    /// <summary>Puts the person somewhere at once.</summary>
    public abstract void SetPosition(Vector3 position);

    /// <param name="arrive">True when the person jumps to the target, and has arrived there.</param>
    public abstract void Stop(bool arrive);

    public abstract bool IsTargetReached { get; }

    public abstract bool IsPaused { get; }
}
