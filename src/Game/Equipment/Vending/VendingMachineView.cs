using Engine;

namespace Game.Equipment;

public sealed class VendingMachineView : LineView
{
    /// <summary>Where a lesson points.</summary>
    public Transform? PointerPosition;

    /// <summary>Heard when a guest gets something.</summary>
    public EventReference ProduceSound;
}
