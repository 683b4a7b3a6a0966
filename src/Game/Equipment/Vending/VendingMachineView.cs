using Engine;

namespace Game.Equipment;

public sealed class VendingMachineView : LineView
{
    /// <summary>Where a lesson points.</summary>
    public Transform? PointerPosition;

    /// <summary>The sound when a guest gets something.</summary>
    public EventReference ProduceSound;
}
