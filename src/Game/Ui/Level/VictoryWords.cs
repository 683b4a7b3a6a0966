using Game.Clients;
using Game.Config;
using Game.Level;
using SVCore;

namespace Game.Ui;

using Result = LevelResultState.LevelResult;

/// <summary>
/// What the staff say about a victory. No line comes again within ten levels: there are two lists, each longer than that, and every level
/// has its own place in both.
/// </summary>
public static class VictoryWords
{
    const float Narrowly = 1.03f;   // of what the level asked for

    /// <summary>Lines that are true after any victory.</summary>
    static readonly LocKey[] _usual =
    [
        LocKeys.UI.WindowLevelCompletedCloudMessage,
        LocKeys.UI.WindowLevelCompletedCloudMessage2,
        LocKeys.UI.WindowLevelCompletedCloudMessage3,
        LocKeys.UI.WindowLevelCompletedCloudMessage4,
        LocKeys.UI.WindowLevelCompletedCloudMessage5,
        LocKeys.UI.WindowLevelCompletedCloudMessage6,
        LocKeys.UI.WindowLevelCompletedCloudMessage7,
        LocKeys.UI.WindowLevelCompletedCloudMessage8,
        LocKeys.UI.WindowLevelCompletedCloudMessage9,
        LocKeys.UI.WindowLevelCompletedCloudMessage10,
        LocKeys.UI.WindowLevelCompletedCloudMessage11,
        LocKeys.UI.WindowLevelCompletedCloudMessage12,
        LocKeys.UI.WindowLevelCompletedCloudMessage13,
        LocKeys.UI.WindowLevelCompletedCloudMessage14,
        LocKeys.UI.WindowLevelCompletedCloudMessage15,
    ];

    /// <summary>Lines for a victory of a certain kind. After any other one, the level has its usual line.</summary>
    static readonly (Predicate<Result> IsTrue, LocKey Words)[] _deserved =
    [
        (IsPerfect, LocKeys.UI.WindowLevelCompletedCloudMessagePerfect1),
        (IsHard, LocKeys.UI.WindowLevelCompletedCloudMessageHard1),
        (IsNarrow, LocKeys.UI.WindowLevelCompletedCloudMessageNarrow1),
        (IsPerfect, LocKeys.UI.WindowLevelCompletedCloudMessagePerfect2),
        (IsHard, LocKeys.UI.WindowLevelCompletedCloudMessageHard2),
        (IsNarrow, LocKeys.UI.WindowLevelCompletedCloudMessageNarrow2),
        (IsPerfect, LocKeys.UI.WindowLevelCompletedCloudMessagePerfect3),
        (IsHard, LocKeys.UI.WindowLevelCompletedCloudMessageHard3),
        (IsNarrow, LocKeys.UI.WindowLevelCompletedCloudMessageNarrow3),
        (IsPerfect, LocKeys.UI.WindowLevelCompletedCloudMessagePerfect4),
        (IsHard, LocKeys.UI.WindowLevelCompletedCloudMessageHard4),
    ];

    /// <param name="index">The place of the level among all levels of the game.</param>
    public static LocKey Find(int index, Result result)
    {
        var (isTrue, words) = _deserved[index % _deserved.Length];
        return isTrue(result) ? words : _usual[index % _usual.Length];
    }

    /// <summary>True when every guest has gone with a smile.</summary>
    static bool IsPerfect(Result result) => result.Stats is { SpawnedClients: > 0 } stats && stats.Smiles >= stats.SpawnedClients;

    static bool IsHard(Result result) => result.Difficulty != DifficultyEnum.Easy;

    /// <summary>True when the goal was reached, and hardly more than that.</summary>
    static bool IsNarrow(Result result) =>
        result.Target is { } goal && goal.CurrentValue <= goal.TargetValue * Narrowly && !IsPerfect(result);
}
