namespace Game.Level;

public enum LevelEndReason
{
    RunOutMainTime = 0,

    /// <summary>All guests have come and gone. No other end by playing can be a victory.</summary>
    RunOutClients = 1,

    ConstraintFailed = 2,
    UserExit = 3,
    UserRestart = 4,

    /// <summary>Something is wrong with the level, and the player must get out of it.</summary>
    SystemFallback = 5,

    TutorialForceComplete = 6,
    DebugAction = 7,
}
