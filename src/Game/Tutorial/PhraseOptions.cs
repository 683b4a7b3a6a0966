namespace Game.Tutorial;

/// <summary>How a line is said.</summary>
[Flags]
public enum PhraseOptions
{
    None = 0,

    /// <summary>The level stands still while the line is shown.</summary>
    PauseGame = 1,

    /// <summary>The player reads that a tap goes on.</summary>
    TapToContinueLabel = 2,

    /// <summary>The line stands beside something in the room and follows it.</summary>
    WorldTarget = 4,

    /// <summary>The line stays in the shade when something else stands in the light.</summary>
    NoHighlight = 8,
}
