using Engine;

namespace Varnholt.Tools;

/// <summary>
/// The program's time. The static clocks are snapshots of the frame in whole milliseconds, seconds and seconds
/// as a double. Each instance adds a model clock of its own, which runs in fixed steps and can be paused, set
/// back and moved forward: the clock of the level simulation.
/// </summary>
public sealed class TimeTools
{
    /// <summary>The start of the frame clocks in double seconds, which are large positive numbers from the first frame on.</summary>
    public const double INITIAL_DOUBLE_TIME_POINT = 5e9;

    static readonly List<TimeTools> _instances = [];

    static TimeTools() => GameLoop.OnReset(Reset);

    public TimeTools() => _instances.Add(this);

    static long _watchedBeforeMs;

    /// <summary>The boot clock when the timers were registered.</summary>
    public static long InitialTimeMs { get; private set; }

    public static long PrevTimeMs { get; private set; }
    public static long DeltaTimeMs { get; private set; }
    public static long LongTimeMs { get; private set; }
    public static long LongTimeS { get; private set; }
    public static double DoubleTimeS { get; private set; }

    public static long LongTimeMs_Scaled { get; private set; }
    public static long LongTimeS_Scaled { get; private set; }
    public static double DoubleTimeS_Scaled { get; private set; }

    public static long FixedTimeMs { get; private set; }
    public static long FixedTimeS { get; private set; }
    public static double FixedDoubleTimeS { get; private set; }

    /// <summary>The number of frames since the start.</summary>
    public static long TimeTicks { get; private set; }

    /// <summary>The number of fixed steps since the start.</summary>
    public static long FixedTicks { get; private set; }

    /// <summary>The time since the start, read live, unlike the snapshots above.</summary>
    public static long StaticRealTimeMs => GetUptimeInMS() - InitialTimeMs;

    /// <inheritdoc cref="StaticRealTimeMs"/>
    public static long StaticRealTimeS => StaticRealTimeMs / 1000;

    /// <inheritdoc cref="StaticRealTimeMs"/>
    public static double StaticRealTime => StaticRealTimeMs / 1000.0 + INITIAL_DOUBLE_TIME_POINT;

    public long TimeMs => LongTimeMs_Scaled;
    public long TimeS => LongTimeS_Scaled;
    public double DoubleTime => DoubleTimeS_Scaled;

    public long UnscaledTimeMs => LongTimeMs;
    public long UnscaledTimeS => LongTimeS;
    public double UnscaledTime => DoubleTimeS;

    public long RealTimeMs => StaticRealTimeMs;
    public long RealTimeS => StaticRealTimeS;
    public double RealTime => StaticRealTime;

    public long Frames => TimeTicks;

    public long ModelTimeMs { get; set; }
    public long ModelTimeS { get; set; }
    public double ModelTime { get; set; }

    /// <summary>The number of fixed steps of the model clock; stamps what the player does.</summary>
    public long ModelFrames { get; set; }

    public bool IsModelPaused { get; set; }

    public void PauseModel(bool pause) => IsModelPaused = pause;

    /// <summary>Sets the model clock to zero; a paused one stays paused.</summary>
    public void ResetModel()
    {
        ModelTimeMs = 0;
        ModelTimeS = 0;
        ModelTime = 0;
        ModelFrames = 0;
    }

    /// <summary>Moves the model clock forward, also while it is paused.</summary>
    public void AddSeconds(float seconds)
    {
        ModelTime += seconds;
        ModelTimeMs += ToMilliseconds(seconds);
        ModelTimeS = ModelTimeMs / 1000;
        ModelFrames += (long)MathF.Ceiling(seconds / Time.FixedStep);
    }

    /// <summary>A wave between 0 and 1.</summary>
    public float GetAngledTime(float speed) => (float)(Math.Sin(DoubleTimeS * speed) * 0.5 + 0.5);

    public TimeEvent GetEventTimeTracker(int seconds) => new(seconds);

    public TimeEvent GetEventTimeTracker(float seconds) => new(seconds);

    public PhasedTimeEvent GetPhasedTimeTracker(int seconds) => new(seconds);

    public PhasedTimeEvent GetPhasedTimeTracker(float seconds) => new(seconds);

    public static long GetUptimeInMS() => Time.BootMilliseconds;

    static long WatchedMs => (long)Math.Round(Time.WatchedSeconds * 1000);

    /// <summary>Hangs the clocks into the frame. Runs once, before the first scene.</summary>
    public static void RegisterCoreTimers()
    {
        var loop = GameLoop.Steps;
        UpdateLoopUtils.SetBefore<FrameSteps.Update.Components>(ref loop, TimerUpdate, typeof(UpdateCall));
        UpdateLoopUtils.SetBefore<FrameSteps.Fixed.Components>(ref loop, TimerFixedUpdate, typeof(FixedUpdateCall));
        GameLoop.Steps = loop;

        (InitialTimeMs, _watchedBeforeMs) = (GetUptimeInMS(), WatchedMs);
        PrevTimeMs = 0;
        LongTimeMs = 0;
    }

    /// <summary>Moves the clocks on. Called once a frame, before the components.</summary>
    public static void TimerUpdate()
    {
        TimeTicks++;
        PrevTimeMs = LongTimeMs;
        // Not the boot clock: that runs on while the window is minimised, and timers would end unseen.
        LongTimeMs = WatchedMs - _watchedBeforeMs;
        DeltaTimeMs = LongTimeMs - PrevTimeMs;
        LongTimeMs_Scaled += Time.Scale == 1 ? DeltaTimeMs : Round(Time.Scale * DeltaTimeMs);

        LongTimeS_Scaled = LongTimeMs_Scaled / 1000;
        DoubleTimeS_Scaled = LongTimeMs_Scaled / 1000.0 + INITIAL_DOUBLE_TIME_POINT;
        LongTimeS = LongTimeMs / 1000;
        DoubleTimeS = LongTimeMs / 1000.0 + INITIAL_DOUBLE_TIME_POINT;

        TimeEvent.UpdateEvents.Tick();
        PhasedTimeEvent.UpdateEvents.Tick();
    }

    /// <summary>Moves the fixed clocks on. Called once a fixed step, before the components.</summary>
    public static void TimerFixedUpdate()
    {
        long step = ToMilliseconds(Time.FixedStep);
        FixedTicks++;
        FixedTimeMs += step;
        FixedTimeS = FixedTimeMs / 1000;
        FixedDoubleTimeS = FixedTimeMs / 1000.0;

        foreach (var instance in _instances)
        {
            if (!instance.IsModelPaused)
                instance.AdvanceModel(step);
        }

        FixedTimeEvent.UpdateEvents.Tick();
    }

    void AdvanceModel(long step)
    {
        ModelFrames++;
        ModelTimeMs += step;
        ModelTimeS = ModelTimeMs / 1000;
        ModelTime = ModelTimeMs / 1000.0;
    }

    /// <summary>Turns seconds into whole milliseconds. Halves go to the even neighbour: 0.0125 s are 12 ms.</summary>
    internal static long ToMilliseconds(float seconds) => Round(seconds * 1000);

    static long Round(float milliseconds) => (long)Math.Round((double)milliseconds);

    static void Reset()
    {
        _instances.Clear();
        TimeEvent.UpdateEvents.Clear();
        PhasedTimeEvent.UpdateEvents.Clear();
        FixedTimeEvent.UpdateEvents.Clear();
        InitialTimeMs = 0;
        _watchedBeforeMs = 0;
        PrevTimeMs = 0;
        DeltaTimeMs = 0;
        TimeTicks = 0;
        FixedTicks = 0;
        LongTimeMs = 0;
        LongTimeS = 0;
        DoubleTimeS = 0;
        LongTimeMs_Scaled = 0;
        LongTimeS_Scaled = 0;
        DoubleTimeS_Scaled = 0;
        FixedTimeMs = 0;
        FixedTimeS = 0;
        FixedDoubleTimeS = 0;
    }

    /// <summary>Names the clocks' entry in the frame.</summary>
    public sealed class UpdateCall;

    /// <summary>Names the clocks' entry in the fixed step.</summary>
    public sealed class FixedUpdateCall;
}
