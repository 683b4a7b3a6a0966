using System.Diagnostics;
using System.Linq;
using System.Threading;
using Engine;
using Game.Background;

namespace Game.Startup;

/// <summary>Takes the steps of the start one after the other, and makes one bar of what each says about itself.</summary>
public sealed class StartupProgress(IReadOnlyList<LoadingStep> steps)
{
    float _rangeStart, _rangeEnd;
    StartupProgressInfo _stepInfo;

    public event Action<StartupProgressInfo>? Progress;

    public event Action<StartupStepStats>? StepCompleted;

    public StartupProgressInfo LastInfo { get; private set; }

    /// <summary>Fails with the first step that does.</summary>
    public async Task RunAsync(CancellationToken token)
    {
        var total = steps.Sum(static step => step.Weight);
        var done = 0f;
        for (var i = 0; i < steps.Count; i++)
        {
            var (step, weight) = steps[i];
            (_rangeStart, _rangeEnd) = (done / total, (done + weight) / total);
            Report(default);
            var time = Stopwatch.StartNew();
            var longestFrame = await WatchAsync(step.RunAsync(Report, token), time, token);
            StepCompleted?.Invoke(new(step.Name, i, steps.Count, _stepInfo.BytesDownloaded, step.IsBundleDownload, longestFrame, time.Elapsed));
            done += weight;
        }
    }

    /// <param name="info">Of the present step alone.</param>
    public void Report(StartupProgressInfo info)
    {
        _stepInfo = info;
        LastInfo = info with { Progress = _rangeStart + (_rangeEnd - _rangeStart) * Math.Clamp(info.Progress, 0, 1) };
        Progress?.Invoke(LastInfo);
    }

    static async Task<TimeSpan> WatchAsync(Task work, Stopwatch time, CancellationToken token)
    {
        var (longest, previous) = (TimeSpan.Zero, TimeSpan.Zero);
        while (!work.IsCompleted)
        {
            await Wait.NextFrame(token);
            var now = time.Elapsed;
            (longest, previous) = (now - previous > longest ? now - previous : longest, now);
        }
        time.Stop();
        await work;
        return longest;
    }
}
