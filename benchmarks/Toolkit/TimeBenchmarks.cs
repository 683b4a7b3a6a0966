using BenchmarkDotNet.Attributes;
using Varnholt.Tools;

namespace Benchmarks.Toolkit;

/// <summary>What the clocks, a hundred running timers and one easing cost in a frame.</summary>
[MemoryDiagnoser]
public class TimeBenchmarks
{
    readonly PhaseTimeController _phase =
        new(PhaseControllerTimerMode.UnscaledTime, PhaseControllerWorkMode.LoopedBack, 1, suspended: false);

    int _ticks;

    [Params(0, 100)]
    public int Timers;

    [GlobalSetup]
    public void StartTimers()
    {
        _ = new TimeTools();
        for (int i = 0; i < Timers; i++)
            new TimeEvent(1_000_000).DoJob(() => _ticks++, null);
    }

    [Benchmark]
    public void Frame()
    {
        TimeTools.TimerFixedUpdate();
        TimeTools.TimerUpdate();
    }

    [Benchmark]
    public float Ease() => Phase.Ease(_phase.GetPhase(), EaseType.EaseOutBack);
}
