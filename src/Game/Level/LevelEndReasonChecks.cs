namespace Game.Level;

/// <summary>Who has ended a level.</summary>
public static class LevelEndReasonChecks
{
    public static bool IsGameplayEnd(this LevelEndReason reason) =>
        reason is not (LevelEndReason.UserRestart or LevelEndReason.SystemFallback or LevelEndReason.TutorialForceComplete);

    public static bool IsUserQuit(this LevelEndReason reason) => reason is LevelEndReason.UserRestart or LevelEndReason.UserExit;
}
