namespace Varnholt.Tools;

/// <summary>
/// A timer on the unscaled clock of frames: neither the game's speed nor the pause of the model touches it.
/// Ask it, or let it call back with <see cref="DoJob"/>.
/// </summary>
public class TimeEvent : TimeEventJob
{
    internal static readonly TimeEventRuns UpdateEvents = new();

    long _finishTimeMs;

    public TimeEvent(int seconds) => Reset(seconds);

    public TimeEvent(float seconds) => Reset(seconds);

    public override bool IsCompleted => TimeTools.LongTimeMs > _finishTimeMs;

    public void Reset(int seconds) => _finishTimeMs = TimeTools.LongTimeMs + seconds * 1000L;

    public void Reset(float seconds) => _finishTimeMs = TimeTools.LongTimeMs + TimeTools.ToMilliseconds(seconds);

    /// <summary>Calls tick every frame and done once at the end. Disposing the result stops both.</summary>
    public IDisposable DoJob(Action? tick, Action? done) => DoJob(UpdateEvents, tick, done);
}
