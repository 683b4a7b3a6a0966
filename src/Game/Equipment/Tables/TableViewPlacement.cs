namespace Game.Equipment;

/// <summary>A table's place in the restaurant.</summary>
public sealed class TableViewPlacement : ViewPlacement<TableView>
{
    public TableKind VersionCode;

    public override EquipmentType Code => VersionCode.ToEquipmentCode();

    public override PlacementSlotPoint GetAgentCoordinates() => PointOf(null);

    public override Vector3 GetCounterPosition() => CounterAt(null);
}
