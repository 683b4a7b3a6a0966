namespace Game.Events;

public enum RaceStageEnum
{
    /// <summary>There is no race.</summary>
    None = 0,

    /// <summary>It waits for the player to set off.</summary>
    Presentation = 1,

    InProgress = 2,

    /// <summary>The player has come in, or all prizes are gone; he does not know it yet.</summary>
    JustComplete = 3,

    /// <summary>He has won something and is about to take it.</summary>
    Rewards = 4,

    /// <summary>The player is done with this race.</summary>
    Ended = 5,
}
