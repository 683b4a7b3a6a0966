using Game.Config;

namespace Game.Equipment;

/// <summary>Turns the kind that a configuration or a placement holds into its code.</summary>
public static class EquipmentCodeOffsets
{
    public static EquipmentType ToEquipmentCode(this ReceptionKind kind) => (EquipmentType)kind + (int)EquipmentType.ReceptionInOut;

    public static EquipmentType ToEquipmentCode(this StallKind kind) => (EquipmentType)kind + (int)EquipmentType.Stall1;

    public static EquipmentType ToEquipmentCode(this VendingKind kind) => (EquipmentType)kind + (int)EquipmentType.Vending1;

    public static EquipmentType ToEquipmentCode(this ToiletKind kind) => (EquipmentType)kind + (int)EquipmentType.Toilet1;

    public static EquipmentType ToEquipmentCode(this TableKind kind) => (EquipmentType)kind + (int)EquipmentType.TableSingle1;

    /// <summary>Finds the code of the machine that makes an item.</summary>
    public static EquipmentType MachineCode(ItemCode item) => (EquipmentType)item;

    public static bool IsPhotoZone(this VendingKind kind) => kind > VendingKind.Vending3;

    /// <summary>Whether guests get their table here.</summary>
    public static bool IsCheckIn(this ReceptionKind kind) => kind is ReceptionKind.ReceptionInOut or ReceptionKind.ReceptionIn;

    /// <summary>Whether guests pay here.</summary>
    public static bool IsCheckOut(this ReceptionKind kind) => kind is ReceptionKind.ReceptionInOut or ReceptionKind.ReceptionOut;
}
