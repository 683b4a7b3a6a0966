namespace Game.Level;

/// <summary>How it goes on after a level is lost.</summary>
public enum LevelFailOutcome
{
    GameOver = 0,

    /// <summary>The player has bought a second chance.</summary>
    Revived = 1,
}
