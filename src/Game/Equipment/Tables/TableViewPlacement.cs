namespace Game.Equipment;

/// <summary>A table's place in the restaurant.</summary>
public sealed class TableViewPlacement : BaseViewPlacement
{
    public TableKind VersionCode;

    public override EquipmentType Code => VersionCode.ToEquipmentCode();
}
