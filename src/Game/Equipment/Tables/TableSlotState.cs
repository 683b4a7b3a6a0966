namespace Game.Equipment;

/// <summary>Whether a seat of a table is taken.</summary>
public enum TableSlotState
{
    Empty = 0,

    /// <summary>The seat is kept for somebody who is on his way.</summary>
    WaitingForClient = 1,

    Seated = 2,
}
