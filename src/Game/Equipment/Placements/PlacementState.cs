namespace Game.Equipment;

/// <summary>Whether the equipment of a placement is there. Also says which placements a refresh is meant for.</summary>
[Flags]
public enum PlacementState : byte
{
    None = 0,
    Locked = 1,
    Unlocked = 2,
    All = 255,
}
