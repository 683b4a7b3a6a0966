namespace Game.Background;

/// <summary>How one step of the start went.</summary>
/// <param name="Index">Its place among all steps, from 0.</param>
/// <param name="Count">How many steps there are.</param>
/// <param name="LongestFrame">The longest time that the screen stood still.</param>
public readonly record struct StartupStepStats(string Name, int Index, int Count, long DownloadedBytes, bool IsBundleDownload,
    TimeSpan LongestFrame, TimeSpan Elapsed);
