namespace Game.Tutorial;

/// <summary>When the lesson of a level begins.</summary>
public enum LevelTutorialTrigger
{
    /// <summary>The lesson begins in the main menu, as soon as its level is the next one.</summary>
    Menu = 0,

    /// <summary>The lesson begins when the player enters its level.</summary>
    Level = 1,
}
