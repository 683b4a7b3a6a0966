using Engine;

namespace Game.Equipment;

/// <summary>Where a visitor stops to look at something.</summary>
public sealed class DecorClientTargetView : BaseDecorTargetView
{
    /// <summary>The point to which the visitor walks; the place of this object when none is set.</summary>
    public Transform? NavTarget;

    public FacingSide LookDirection;

    protected override void OnWake() => NavTarget ??= Transform;
}
