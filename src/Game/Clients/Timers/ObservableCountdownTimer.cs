using System.Reactive;
using System.Reactive.Concurrency;
using System.Threading;
using Engine;
using Engine.Streams;
using Game.Level;

namespace Game.Clients;

/// <summary>A countdown that tells what happens to it. Each listener can be told on a scheduler of his own.</summary>
public sealed class ObservableCountdownTimer : CountdownTimer
{
    readonly Emitter<double> _elapsed = new();
    readonly Emitter<Unit> _ticks = new(), _restarts = new(), _completed = new(), _disposed = new();
    readonly CancellationTokenRegistration _cancellation;

    /// <param name="seconds">A timer of no length has ended before it began and never tells so.</param>
    /// <param name="cancellation">Disposes the timer.</param>
    public ObservableCountdownTimer(double seconds, CancellationToken cancellation = default) : base(seconds) =>
        _cancellation = cancellation.Register(Dispose);

    public override void Tick(double seconds)
    {
        ThrowIfDisposed();
        if (!IsRunning)
            return;
        Remaining -= seconds;
        _ticks.OnNext(Unit.Default);
        _elapsed.OnNext(Duration - Remaining);
        if (IsExpired)
            _completed.OnNext(Unit.Default);
    }

    public override void Expire()
    {
        ThrowIfDisposed();
        if (IsExpired)
            return;
        Remaining = 0;
        _completed.OnNext(Unit.Default);
    }

    public override void SetInfinite()
    {
        ThrowIfDisposed();
        Duration = Remaining = double.PositiveInfinity;
    }

    /// <summary>Begins anew, also after the end. A paused timer stays paused.</summary>
    public void Restart()
    {
        ThrowIfDisposed();
        Remaining = Duration;
        _restarts.OnNext(Unit.Default);
    }

    public IObservable<Unit> ObserveTicks(IScheduler? scheduler = null)
    {
        ThrowIfDisposed();
        return _ticks.DeliverOn(scheduler);
    }

    public IObservable<Unit> ObserveRestarted(IScheduler? scheduler = null)
    {
        ThrowIfDisposed();
        return _restarts.DeliverOn(scheduler);
    }

    /// <summary>Tells once that so many seconds of a run have passed.</summary>
    public IObservable<Unit> ObserveElapsed(IScheduler? scheduler, double seconds)
    {
        ThrowIfDisposed();
        return _elapsed.Where(elapsed => elapsed >= seconds).Take(1).Select(static _ => Unit.Default).DeliverOn(scheduler);
    }

    /// <summary>Tells that the timer was disposed, at once if it already is.</summary>
    public IObservable<Unit> ObserveDisposed(IScheduler? scheduler = null) =>
        (IsDisposed ? Observable.Return(Unit.Default) : _disposed).DeliverOn(scheduler);

    /// <summary>Tells the end of every run.</summary>
    /// <param name="includeDisposal">A timer that is disposed while time is left counts as ended too.</param>
    public IObservable<Unit> ObserveCompleted(IScheduler? scheduler = null, bool includeDisposal = false)
    {
        if (includeDisposal && IsDisposed)
            return Observable.Return(Unit.Default).DeliverOn(scheduler);
        ThrowIfDisposed();
        var completed = includeDisposal ? _completed.Merge(_disposed.Where(_ => !IsExpired)) : _completed;
        return completed.DeliverOn(scheduler);
    }

    public override void Dispose()
    {
        base.Dispose();
        if (IsDisposed)
            return;
        IsDisposed = true;
        _disposed.OnNext(Unit.Default);
        _ticks.Dispose();
        _completed.Dispose();
        _cancellation.Unregister();
    }
}
