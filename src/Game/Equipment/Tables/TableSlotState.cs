namespace Game.Equipment;

/// <summary>Who has a seat.</summary>
public enum TableSlotState
{
    Empty = 0,

    /// <summary>It is kept for somebody who is on his way.</summary>
    WaitingForClient = 1,

    Seated = 2,
}
