namespace Game.Tutorial;

/// <summary>How a line is said.</summary>
[Flags]
public enum PhraseOptions
{
    None = 0,

    /// <summary>The level stands still meanwhile.</summary>
    PauseGame = 1,

    /// <summary>The player reads that a tap goes on.</summary>
    TapToContinueLabel = 2,

    /// <summary>It stands beside something in the room and follows it.</summary>
    WorldTarget = 4,

    /// <summary>It stays below the darkness that lies around what is lit.</summary>
    NoHighlight = 8,
}
