namespace Game.Equipment;

/// <inheritdoc cref="EquipmentCodeOffsets"/>
public static class BuffetSlotCode
{
    public static EquipmentType ToEquipmentCode(this BuffetKind kind) => (EquipmentType)kind + (int)EquipmentType.Buffet1;
}
