namespace Game.Background;

/// <summary>How long one step of the start took, and what it did.</summary>
/// <param name="Index">The place of the step among all steps, counted from 0.</param>
/// <param name="Count">How many steps there are.</param>
/// <param name="LongestFrame">The longest time that the screen stood still.</param>
public readonly record struct StartupStepStats(string Name, int Index, int Count, long DownloadedBytes, bool IsBundleDownload,
    TimeSpan LongestFrame, TimeSpan Elapsed);
