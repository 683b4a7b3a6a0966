namespace Varnholt.Tools;

/// <summary>A timer on the clock of fixed steps; see <see cref="TimeEvent"/>.</summary>
public class FixedTimeEvent : TimeEventJob
{
    internal static readonly TimeEventRuns UpdateEvents = new();

    long _finishTimeMs;

    public FixedTimeEvent(int seconds) => Reset(seconds);

    public FixedTimeEvent(float seconds) => Reset(seconds);

    public override bool IsCompleted => TimeTools.FixedTimeMs >= _finishTimeMs;

    public void Reset(int seconds) => _finishTimeMs = TimeTools.FixedTimeMs + seconds * 1000L;

    public void Reset(float seconds) => _finishTimeMs = TimeTools.FixedTimeMs + TimeTools.ToMilliseconds(seconds);

    /// <summary>Calls tick every fixed step and done once at the end. Disposing the result stops both.</summary>
    public IDisposable DoJob(Action? tick, Action? done) => DoJob(UpdateEvents, tick, done);
}
