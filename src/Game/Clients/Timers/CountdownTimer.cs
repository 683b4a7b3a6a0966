using Engine;

namespace Game.Clients;

/// <summary>
/// Something in a level that counts down: patience, work, a short wait. It reads no clock; the level moves all live timers on
/// with every step of play, in the order in which they were made.
/// </summary>
public abstract class CountdownTimer : IReadOnlyTimer, IDisposable
{
    static readonly List<CountdownTimer> _all = [];

    static CountdownTimer() => GameLoop.OnReset(_all.Clear);

    protected CountdownTimer(double duration)
    {
        Duration = Remaining = duration;
        _all.Add(this);
    }

    /// <summary>All timers that are not disposed yet.</summary>
    public static IReadOnlyList<CountdownTimer> All => _all;

    public TimerModification IsModified { get; set; }

    /// <summary>Seconds of a whole run.</summary>
    public double Duration { get; protected set; }

    /// <summary>Seconds that are left.</summary>
    public double Remaining { get; protected set; }

    public bool IsPaused { get; protected set; }

    public bool IsDisposed { get; protected set; }

    public double Progress => Duration > 0 ? 1 - Remaining / Duration : 1;

    public bool IsRunning => !IsPaused && Remaining > 0 && !IsDisposed;

    public bool IsExpired => Remaining <= 0;

    /// <summary>Ends the run now.</summary>
    public abstract void Expire();

    public abstract void Tick(double seconds);

    public void SetPaused(bool isPaused)
    {
        ThrowIfDisposed();
        if (!IsExpired)
            IsPaused = isPaused;
    }

    public virtual void Dispose() => _all.Remove(this);

    public abstract void SetInfinite();

    protected void ThrowIfDisposed()
    {
        if (IsDisposed)
            throw new InvalidOperationException("Disposed");
    }
}
