using Engine;

namespace Game.Equipment;

/// <summary>Where a visitor stops to look at something.</summary>
public sealed class DecorClientTargetView : BaseDecorTargetView
{
    /// <summary>Its own place when none is set.</summary>
    public Transform? NavTarget;

    public FacingSide LookDirection;

    protected override void OnWake() => NavTarget ??= Transform;
}
