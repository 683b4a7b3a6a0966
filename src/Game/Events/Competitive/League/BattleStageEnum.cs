namespace Game.Events;

/// <summary>What the league's windows have to show.</summary>
public enum BattleStageEnum
{
    None = 0,

    /// <summary>The season is open, and the player has not joined it.</summary>
    Presentation = 1,

    InProgress = 2,

    /// <summary>The season is over, and the player has won something.</summary>
    Rewards = 3,
}
