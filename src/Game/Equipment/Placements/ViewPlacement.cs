using Engine;
using Game.Level;
using Game.World;
using SVCore;

namespace Game.Equipment;

/// <summary>
/// A placement to which the player can send somebody. It brings the view of its level, lets it appear and vanish, and tells
/// taps on it.
/// </summary>
public abstract class ViewPlacement<TView>(string clickName = "") : BaseViewPlacement, IPlacement where TView : AnimatedViewBase
{
    const float ToGuestAhead = 0.9f;   // world units; about as far as two strangers stand from each other

    static readonly int _show = Animator.Hash("Show"), _hide = Animator.Hash("Hide");

    /// <summary>The clouds of an upgrade. When none are set, those below the placement are taken.</summary>
    public UpgradeFx? UpgradeFx;

    /// <summary>Places in the room where the line turns. A line without any leads straight on from its start.</summary>
    public Vector2[] LineCorners = [];

    readonly ViewSlot<TView> _slot = new();

    public NamedEvent OnClick { get; } = new(clickName);

    /// <summary>The present view. There is none while the equipment is not there.</summary>
    public virtual IReadOnlyReactiveValue<TView?> View => _slot.View;

    public override AnimatedViewBase? ShownView => View.Value;

    internal override Type ViewType => typeof(TView);

    string IPlacement.GetId() => Id;

    public abstract PlacementSlotPoint GetAgentCoordinates();

    public abstract Vector3 GetCounterPosition();

    protected override void OnWake()
    {
        if (!UpgradeFx.IsAlive())
            UpgradeFx = GetInChildren<UpgradeFx>(includeInactive: true);
        Disposables.Add(_slot
            .WithParent(Transform)
            .WithUpgradeFx(UpgradeFx)
            .WithShowHide(ShowAsync, HideAsync)
            .WithUpgradeAction(static () => GameEvents.Running?.OnEquipmentUpgradeExplosion.Invoke())
            .WithViewCreated(OnViewCreated));
    }

    /// <summary>Prepares every new view before anybody else sees it.</summary>
    protected virtual void OnViewCreated(TView view) => view.OnClick += Click;

    /// <summary>Answers a tap on the view.</summary>
    protected virtual void Click() => OnClick.Invoke();

    protected override Task LoadViewCoreAsync(IViewSource? source) => _slot.LoadAsync(source, isUpgrade: IsInitialized);

    /// <summary>Finds the place and the side of a point of the view. Without a view the placement stands for it.</summary>
    protected PlacementSlotPoint PointOf(Transform? point) =>
        point.IsAlive() ? new(point.Position, FacingSideMath.FromTransform(point)) : new(Transform.Position, FacingSide.Left);

    /// <summary>Finds a place in the line that begins at a point of the view. Whoever stands there looks to the guest ahead.</summary>
    protected PlacementSlotPoint LinePointOf(Transform? start, float distance)
    {
        if (!start.IsAlive())
            return new(Transform.Position, FacingSide.Right);
        var way = FollowLine(start, distance);
        var wayAhead = FollowLine(start, distance - ToGuestAhead);
        // Guests who stand lower are nearer to the viewer.
        return new(start.Position + way with { Z = way.Y }, FacingSideMath.FromDirection(way - wayAhead).Opposite());
    }

    /// <summary>Finds the way from the start of a line to a place in it. A distance below zero leads to before the start.</summary>
    Vector3 FollowLine(Transform start, float distance)
    {
        var way = Vector3.Zero;
        var direction = start.LineDirection();
        foreach (var corner in LineCorners)
        {
            var leg = new Vector3(corner - start.Position.AsVector2(), 0) - way;
            var length = leg.Length();
            direction = FacingSideMath.Normalize(leg);
            if (distance <= length)
                break;
            way += leg;
            distance -= length;
        }
        return way + direction * distance;
    }

    protected Vector3 CounterAt(Transform? point) => point.IsAlive() ? point.Position : PlacementTweens.CounterPoint(Transform.Position);

    static Task ShowAsync(TView view)
    {
        view.Animator?.SetTriggerDeferred(_show);
        return Wait.Seconds(view.ShowDuration);
    }

    static Task HideAsync(TView view)
    {
        view.Animator?.SetTriggerDeferred(_hide);
        return Wait.Seconds(view.HideDuration);
    }
}
