namespace Game.Equipment;

/// <summary>Which of the street stalls.</summary>
public enum StallKind
{
    Stall1 = 0,
    Stall2 = 1,
    Stall3 = 2,
}
