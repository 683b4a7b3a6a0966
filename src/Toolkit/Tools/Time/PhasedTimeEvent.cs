namespace Varnholt.Tools;

/// <summary>A <see cref="TimeEvent"/> that also tells how far it is, from 0 to 1.</summary>
public class PhasedTimeEvent : TimeEventJob
{
    internal static readonly TimeEventRuns UpdateEvents = new();

    long _initialTimeMs;
    long _finishTimeMs;

    public PhasedTimeEvent(int seconds) => Reset(seconds);

    public PhasedTimeEvent(float seconds) => Reset(seconds);

    public override bool IsCompleted => TimeTools.LongTimeMs > _finishTimeMs;

    public float Phase => IsCompleted || _initialTimeMs == _finishTimeMs
        ? 1
        : (float)(TimeTools.LongTimeMs - _initialTimeMs) / (_finishTimeMs - _initialTimeMs);

    public void Reset(int seconds) => Start(seconds * 1000L);

    public void Reset(float seconds) => Start(TimeTools.ToMilliseconds(seconds));

    /// <summary>Calls tick with the phase every frame and done once at the end. Disposing the result stops both.</summary>
    public IDisposable DoJob(Action<float>? tick, Action? done) =>
        DoJob(UpdateEvents, tick == null ? null : () => tick(Phase), done);

    void Start(long milliseconds)
    {
        _initialTimeMs = TimeTools.LongTimeMs;
        _finishTimeMs = _initialTimeMs + milliseconds;
    }
}
