namespace Game.World;

/// <summary>Leaves the walking to the <see cref="WalkerAI"/> of the same object.</summary>
public sealed class WalkerNavigationAgent : NavigationAgent
{
    WalkerAI? _walker;

    public WalkerAI Walker => _walker ??= Get<WalkerAI>()!;

    public override bool Enabled { get => Walker.Enabled; set => Walker.Enabled = value; }

    public override float MaxSpeed { get => Walker.MaxSpeed; set => Walker.MaxSpeed = value; }

    public override bool CanMove { get => Walker.CanMove; set => Walker.CanMove = value; }

    public override float DistanceToMove => Walker.DistanceToMove;

    public override Vector2 Velocity => new(Walker.Velocity.X, Walker.Velocity.Y);

    public override void SetTarget(Vector3 position) => Walker.SetDestination(position);

    public override void SetPosition(Vector3 position) => Walker.TeleportTo(position);

    public override void Stop(bool arrive) => Walker.Stop(arrive);

    public override bool IsTargetReached => Walker.ReachedDestination;

    public override bool IsPaused => Walker.IsPaused;
}
