using System.Diagnostics;

namespace Engine;

/// <summary>
/// The engine's clocks. Scaled time slows and stops with <see cref="Scale"/>; unscaled time does not.
/// All are snapshots of the frame, but for <see cref="BootMilliseconds"/>, which is read live.
/// </summary>
public static class Time
{
    /// <summary>The most seconds that a frame counts for, so that a stall is not played back at once.</summary>
    const double LongestFrame = 1.0 / 3;

    static double _bootOffset;
    static long _liveSince;

    /// <summary>The speed of scaled time: 1 is normal; 0 stops it and the fixed steps.</summary>
    public static float Scale { get; set; } = 1;

    /// <summary>Seconds of one fixed step.</summary>
    public static float FixedStep { get; set; } = 0.02f;

    /// <summary>Scaled seconds since the last frame; inside a fixed step, the length of that step.</summary>
    public static float Delta => InFixedStep ? FixedStep : FrameDelta;

    public static float UnscaledDelta => InFixedStep ? FixedStep : UnscaledFrameDelta;

    /// <summary>Scaled seconds of the game so far.</summary>
    public static double Now { get; private set; }

    public static double UnscaledNow { get; private set; }

    /// <summary>Scaled seconds that the fixed steps have covered.</summary>
    public static double FixedNow { get; private set; }

    /// <summary>
    /// How far the frame lies past the last fixed step, as a share of a step; 1 inside a step. What moves in fixed
    /// steps is drawn this far from its older to its newer place.
    /// </summary>
    public static float InterpolationPhase => InFixedStep ? 1 : Math.Max(0, (float)((Now - FixedNow) / FixedStep));

    public static long FrameCount { get; private set; }

    public static bool InFixedStep { get; private set; }

    /// <summary>Milliseconds of a clock that only goes forward. In stepped runs it follows the steps.</summary>
    public static long BootMilliseconds => (long)Math.Round(BootSeconds * 1000);

    /// <summary>Whether the clocks run by themselves, as in a window, and are not stepped.</summary>
    public static bool IsLive => _liveSince != 0;

    public static double BootSeconds => _bootOffset + (!IsLive ? 0 : Stopwatch.GetElapsedTime(_liveSince).TotalSeconds);

    /// <summary>
    /// Seconds of all frames so far, long ones in full. Unlike the boot clock it stands still while the window is minimised.
    /// </summary>
    public static double WatchedSeconds { get; private set; }

    internal static float FrameDelta { get; private set; }

    internal static float UnscaledFrameDelta { get; private set; }

    /// <summary>Lets the boot clock run by itself from now on, as in a window.</summary>
    public static void RunLive()
    {
        if (!IsLive)
            _liveSince = Stopwatch.GetTimestamp();
    }

    internal static void BeginFrame(double seconds)
    {
        if (!IsLive)
            _bootOffset += seconds;
        WatchedSeconds += seconds;
        var step = Math.Min(seconds, LongestFrame);
        FrameCount++;
        UnscaledFrameDelta = (float)step;
        FrameDelta = (float)(step * Scale);
        UnscaledNow += step;
        Now += step * Scale;
    }

    internal static void BeginFixedStep()
    {
        InFixedStep = true;
        FixedNow += FixedStep;
    }

    internal static void EndFixedStep() => InFixedStep = false;

    internal static void SkipFixedTo(double time) => FixedNow = time;

    internal static void Reset()
    {
        Scale = 1;
        FixedStep = 0.02f;
        InFixedStep = false;
        Now = 0;
        UnscaledNow = 0;
        FixedNow = 0;
        WatchedSeconds = 0;
        FrameDelta = 0;
        UnscaledFrameDelta = 0;
        FrameCount = 0;
        _bootOffset = 0;
        _liveSince = 0;
    }
}
