using Engine;

namespace Game.Equipment;

public sealed class VendingMachineView : LineView
{
    /// <summary>Where a lesson points.</summary>
    public Transform? PointerPosition;
}
