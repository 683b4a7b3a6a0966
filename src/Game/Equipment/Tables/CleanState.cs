namespace Game.Equipment;

/// <summary>Whether guests can be given a table. Only a clean one can be free.</summary>
public enum CleanState
{
    Clean = 0,

    /// <summary>As guests have left it. If nobody comes, flies will.</summary>
    Dirty = 1,

    /// <summary>With flies.</summary>
    Stained = 2,

    Cleaning = 3,
}
