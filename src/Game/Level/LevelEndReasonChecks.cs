namespace Game.Level;

public static class LevelEndReasonChecks
{
    /// <summary>True when the level counts as played to an end, even if the player has left it.</summary>
    public static bool IsGameplayEnd(this LevelEndReason reason) =>
        reason is not (LevelEndReason.UserRestart or LevelEndReason.SystemFallback or LevelEndReason.TutorialForceComplete);

    /// <summary>True when the player has left the level or begun it anew.</summary>
    public static bool IsUserQuit(this LevelEndReason reason) => reason is LevelEndReason.UserRestart or LevelEndReason.UserExit;
}
