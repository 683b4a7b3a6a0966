using Engine;

namespace Game.Equipment;

public sealed class ProductionMachineView : AnimatedViewBase
{
    public Transform? WaiterPosition, WaiterQueuePoint;
}
