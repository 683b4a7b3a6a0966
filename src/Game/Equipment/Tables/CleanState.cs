namespace Game.Equipment;

/// <summary>Whether guests can be given a table. Only a clean one can be free.</summary>
public enum CleanState
{
    Clean = 0,

    /// <summary>Guests have left their plates. If nobody clears them away, flies come.</summary>
    Dirty = 1,

    /// <summary>Flies sit on the dirt.</summary>
    Stained = 2,

    Cleaning = 3,
}
