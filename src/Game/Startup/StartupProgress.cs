using System.Diagnostics;
using System.Linq;
using System.Threading;
using Engine;
using Game.Background;

namespace Game.Startup;

/// <summary>Takes the steps of the start one after the other, and turns the progress of each into that of the whole start.</summary>
public sealed class StartupProgress(IReadOnlyList<LoadingStep> steps)
{
    float _rangeStart, _rangeEnd;   // the part of the bar that belongs to the present step
    StartupProgressInfo _stepInfo;

    public event Action<StartupProgressInfo>? Progress;

    public event Action<StartupStepStats>? StepCompleted;

    public StartupProgressInfo LastInfo { get; private set; }

    /// <summary>Takes all steps. When one fails, so does this task, and the later ones are not begun.</summary>
    public async Task RunAsync(CancellationToken token)
    {
        var total = steps.Sum(static step => step.Weight);
        var done = 0f;
        for (var i = 0; i < steps.Count; i++)
        {
            var (step, weight) = steps[i];
            _rangeStart = done / total;
            _rangeEnd = (done + weight) / total;
            Report(default);
            var time = Stopwatch.StartNew();
            var longestFrame = await WatchAsync(step.RunAsync(Report, token), time, token);
            StepCompleted?.Invoke(
                new(step.Name, i, steps.Count, _stepInfo.BytesDownloaded, step.IsBundleDownload, longestFrame, time.Elapsed));
            done += weight;
        }
    }

    /// <param name="info">How far the present step is.</param>
    public void Report(StartupProgressInfo info)
    {
        _stepInfo = info;
        LastInfo = info with { Progress = _rangeStart + (_rangeEnd - _rangeStart) * Math.Clamp(info.Progress, 0, 1) };
        Progress?.Invoke(LastInfo);
    }

    /// <summary>Waits for a step.</summary>
    /// <returns>How long the longest frame has taken meanwhile.</returns>
    static async Task<TimeSpan> WatchAsync(Task work, Stopwatch time, CancellationToken token)
    {
        var longest = TimeSpan.Zero;
        var frameStart = TimeSpan.Zero;
        while (!work.IsCompleted)
        {
            await Wait.NextFrame(token);
            var now = time.Elapsed;
            if (now - frameStart > longest)
                longest = now - frameStart;
            frameStart = now;
        }
        time.Stop();
        await work;
        return longest;
    }
}
