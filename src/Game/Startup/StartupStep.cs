using System.Threading;
using Game.Background;

namespace Game.Startup;

/// <summary>Something that has to be done before the game can begin.</summary>
/// <param name="isBundleDownload">True for the step that downloads restaurants.</param>
public sealed class StartupStep(string name, bool isBundleDownload, Func<Action<StartupProgressInfo>, CancellationToken, Task> action)
{
    public string Name { get; } = name;

    public bool IsBundleDownload { get; } = isBundleDownload;

    public Task RunAsync(Action<StartupProgressInfo> progress, CancellationToken token) => action(progress, token);
}

/// <summary>A step of the start with its share of the loading bar.</summary>
/// <param name="Weight">A step of weight 2 takes twice as much of the bar as one of weight 1.</param>
public readonly record struct LoadingStep(StartupStep Step, float Weight);
