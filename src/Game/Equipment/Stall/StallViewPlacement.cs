using Engine.Streams;
using SVCore;

namespace Game.Equipment;

public sealed class StallViewPlacement() : LinePlacement<StallView>("Stall Click"), ITutorialArrowTarget
{
    const int PointersAtOnce = 4;

    public StallKind VersionCode;

    /// <summary>How a lesson points at the stall.</summary>
    public UIFloatingHint? PointerHint;

    HangingHint? _pointer;

    public override EquipmentType Code => VersionCode.ToEquipmentCode();

    public void SetTutorialArrow(bool isShown) => _pointer!.IsWanted = isShown;

    public override void PlayClickAnimation() => PlacementTweens.PlayClickBounce(Transform);

    protected override void OnWake()
    {
        base.OnWake();
        _pointer = new(PointerHint, PointersAtOnce, View.Select(static view => view?.HintPoint));
        Disposables.Add(_pointer);
    }
}
