using Engine;
using Game.Config;

namespace Game.Equipment;

/// <summary>A machine's place in the restaurant.</summary>
public sealed class ProductionMachineViewPlacement : BaseViewPlacement
{
    [Authored] ItemCode _productCode;

    public override EquipmentType Code => EquipmentCodeOffsets.MachineCode(_productCode);
}
