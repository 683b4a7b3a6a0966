namespace Game.Equipment;

/// <summary>The stalls that there are in the street.</summary>
public enum StallKind
{
    Stall1 = 0,
    Stall2 = 1,
    Stall3 = 2,
}
