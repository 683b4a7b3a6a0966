namespace Game.Tutorial;

/// <summary>When the lesson of a level begins.</summary>
public enum LevelTutorialTrigger
{
    /// <summary>As soon as it is the next level, in the main menu before it.</summary>
    Menu = 0,

    /// <summary>When the player enters the level.</summary>
    Level = 1,
}
