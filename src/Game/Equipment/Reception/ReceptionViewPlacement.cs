using Engine;
using Engine.Streams;
using Game.Clients;
using SVCore;

namespace Game.Equipment;

/// <summary>
/// A desk's place in the restaurant. Two placements can share one desk: then one of them brings it, and the other one has the
/// half of it at which guests pay.
/// </summary>
public sealed class ReceptionViewPlacement() : ViewPlacement<ReceptionView>("Reception Click"), ITutorialArrowTarget
{
    const int PointersAtOnce = 4;

    static readonly int _click = Animator.Hash("Click");
    static readonly int _action = Animator.Hash("Action");
    static readonly int _victory = Animator.Hash("Victory");
    static readonly int _failure = Animator.Hash("Failure");

    public ReceptionKind VersionCode;

    /// <summary>How a lesson points at the desk.</summary>
    public UIFloatingHint? PointerHint;

    /// <summary>The placement that brings the desk, when this one has only the paying half of it.</summary>
    public ReceptionViewPlacement? SharedDesk;

    /// <summary>The guest who is served at the desk now.</summary>
    public ClientHandle? Guest { get; set; }

    readonly ReactiveValue<ReceptionView?> _half = new();
    HangingHint? _pointer;

    public override EquipmentType Code => VersionCode.ToEquipmentCode();

    public bool IsCheckIn => VersionCode.IsCheckIn();

    public bool IsCheckOut => VersionCode.IsCheckOut();

    public override IReadOnlyReactiveValue<ReceptionView?> View => SharedDesk == null ? base.View : _half;

    public override PlacementSlotPoint GetAgentCoordinates() => PointOf(View.Value?.WaiterPoint);

    public override Vector3 GetCounterPosition() => CounterAt(View.Value?.WaiterQueueMarkPoint);

    /// <summary>Finds where a guest stands at a distance from the start of the line.</summary>
    public PlacementSlotPoint GetLineCoordinates(float distance) => LinePointOf(View.Value?.LineStartPosition, distance);

    public void PlayClickAnimation() => Play(_click);

    public void PlayActionAnimation() => Play(_action);

    public void PlayVictoryAnimation() => Play(_victory);

    public void PlayFailureAnimation() => Play(_failure);

    public void SetTutorialArrow(bool isShown) => _pointer!.IsWanted = isShown;

    void Play(int trigger) => View.Value?.Animator?.SetTrigger(trigger);

    protected override void OnWake()
    {
        base.OnWake();
        if (SharedDesk != null)
            Disposables.Add(SharedDesk.View.Subscribe(desk => TakeHalf(desk?.CheckOutHalf)));
        _pointer = new(PointerHint, PointersAtOnce, View.Select(static view => view?.HintPoint));
        Disposables.Add(_pointer);
    }

    void TakeHalf(ReceptionView? half)
    {
        if (half != null)
            OnViewCreated(half);
        _half.Value = half;
    }

    protected override void OnViewCreated(ReceptionView view)
    {
        base.OnViewCreated(view);
        if (VersionCode == ReceptionKind.ReceptionInOut && view.CheckOutHalf != null)
            view.CheckOutHalf.OnClick += Click;
    }

    protected override void Click()
    {
        base.Click();
        PlayClickAnimation();
    }

    protected override Task LoadViewCoreAsync(IViewSource? source) =>
        SharedDesk == null ? base.LoadViewCoreAsync(source) : Task.CompletedTask;
}
