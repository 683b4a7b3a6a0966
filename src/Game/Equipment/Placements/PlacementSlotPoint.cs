namespace Game.Equipment;

/// <summary>Where somebody stands at a piece of equipment, and where he looks.</summary>
public readonly record struct PlacementSlotPoint(Vector3 Position, FacingSide Side);
