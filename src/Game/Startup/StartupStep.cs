using System.Threading;
using Game.Background;

namespace Game.Startup;

/// <summary>One thing that has to be done before the game can begin.</summary>
/// <param name="isBundleDownload">What it downloads are restaurants.</param>
public sealed class StartupStep(string name, bool isBundleDownload, Func<Action<StartupProgressInfo>, CancellationToken, Task> action)
{
    public string Name { get; } = name;

    public bool IsBundleDownload { get; } = isBundleDownload;

    public Task RunAsync(Action<StartupProgressInfo> progress, CancellationToken token) => action(progress, token);
}

/// <param name="Weight">Its share of the bar, beside those of the others.</param>
public readonly record struct LoadingStep(StartupStep Step, float Weight);
