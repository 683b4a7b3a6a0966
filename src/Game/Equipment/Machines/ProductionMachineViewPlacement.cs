using Engine;
using Game.Config;

namespace Game.Equipment;

/// <summary>A machine's place in the restaurant.</summary>
public sealed class ProductionMachineViewPlacement : ViewPlacement<ProductionMachineView>
{
    [Authored] ItemCode _productCode;

    public override EquipmentType Code => EquipmentCodeOffsets.MachineCode(_productCode);

    public override PlacementSlotPoint GetAgentCoordinates() => PointOf(View.Value?.WaiterPosition);

    public override Vector3 GetCounterPosition() => CounterAt(View.Value?.WaiterQueuePoint);
}
