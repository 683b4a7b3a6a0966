namespace Game.Events;

/// <summary>How far the race is for the player.</summary>
public enum RaceStageEnum
{
    /// <summary>There is no race.</summary>
    None = 0,

    /// <summary>The race waits for the player to set off.</summary>
    Presentation = 1,

    InProgress = 2,

    /// <summary>The player has come in, or all prizes are gone. He does not know it yet.</summary>
    JustComplete = 3,

    /// <summary>The player has won something and is about to take it.</summary>
    Rewards = 4,

    /// <summary>The player is done with this race.</summary>
    Ended = 5,
}
