using System.Reactive;
using System.Reactive.Concurrency;
using System.Reactive.Disposables;
using System.Reactive.Subjects;
using Engine;

namespace Game.Level;

/// <summary>
/// Runs work only when its owner ticks it, in the order in which it was scheduled. So what the player or a timer sets off happens within
/// the step of the station that is concerned, and nothing happens while the level stands still.
/// </summary>
public class TickScheduler : IScheduler, IObservable<Unit>, IDisposable
{
    static readonly DateTimeOffset _atOnce = DateTimeOffset.MinValue;   // work without a delay is due whatever the time is

    /// <param name="Work">What is to be done; null once it has run or was cancelled.</param>
    readonly record struct Entry(long Number, DateTimeOffset Due, Action? Work);

    readonly List<Entry> _pending = [];   // in the order of their numbers
    readonly List<IQueuedWork> _queues = [];
    readonly Subject<Unit> _ticks = new();
    long _scheduled;

    public bool IsRunning { get; private set; } = true;

    /// <summary>Time since the start of the program. Nothing waits longer because somebody sets the clock of his machine.</summary>
    public DateTimeOffset Now => DateTimeOffset.UnixEpoch.AddSeconds(Time.BootSeconds);

    /// <summary>True when work that comes during a tick still runs in it.</summary>
    protected virtual bool RunsNewWorkAtOnce => true;

    public void Tick()
    {
        if (!IsRunning)
            return;
        TellTick();
        RunPending();
        var known = _queues.Count;
        for (var i = 0; i < _queues.Count && (i < known || RunsNewWorkAtOnce); i++)
            _queues[i].RunAll(RunsNewWorkAtOnce);
    }

    void RunPending()
    {
        var known = _pending.Count;
        for (var i = 0; i < _pending.Count && (i < known || RunsNewWorkAtOnce); i++)
        {
            if (_pending[i] is not { Work: { } work } entry || entry.Due > Now)
                continue;
            _pending[i] = entry with { Work = null };
            try
            {
                work();
            }
            catch (Exception error)
            {
                Log.Exception(error);
            }
        }
        _pending.RemoveAll(static entry => entry.Work == null);
    }

    /// <summary>Tells all who follow the ticks. When one of them fails, this ends for all, but scheduled work goes on.</summary>
    void TellTick()
    {
        try
        {
            _ticks.OnNext(Unit.Default);
        }
        catch (Exception error)
        {
            Log.Exception(error);
            try
            {
                _ticks.OnError(error);
            }
            catch (Exception again) when (again == error)
            {
                // Observers that were made from a plain callback throw what they are told.
            }
        }
    }

    /// <summary>Tells every tick, before its work runs.</summary>
    public IDisposable Subscribe(IObserver<Unit> observer)
    {
        ThrowIfDisposed();
        return _ticks.Subscribe(observer);
    }

    public IDisposable Schedule(Action action) => Add(_atOnce, action);

    public IDisposable Schedule(TimeSpan delay, Action action) => Add(Now + Scheduler.Normalize(delay), action);

    /// <summary>
    /// Hands a value to an action at the next tick, after all scheduled work, unless it is cancelled by then. Values of one
    /// type stay in their order. Allocates nothing.
    /// </summary>
    public void ScheduleQueueing<T>(ICancelable cancelable, T state, Action<T> action)
    {
        ThrowIfDisposed();
        QueueFor<T>().Add(cancelable, action, state);
    }

    public void Dispose()
    {
        if (!IsRunning)
            return;
        IsRunning = false;
        _pending.Clear();
        _queues.Clear();
        _ticks.Dispose();
    }

    IDisposable Add(DateTimeOffset due, Action action)
    {
        ThrowIfDisposed();
        _pending.Add(new(_scheduled, due, action));
        return new Cancellation(this, _scheduled++);
    }

    void Cancel(long number)
    {
        // Only marked: the list may be walked right now.
        for (var i = _pending.Count - 1; i >= 0 && _pending[i].Number >= number; i--)
            if (_pending[i].Number == number)
                _pending[i] = _pending[i] with { Work = null };
    }

    QueuedWorkList<T> QueueFor<T>()
    {
        foreach (var queue in _queues)
            if (queue is QueuedWorkList<T> found)
                return found;
        var added = new QueuedWorkList<T>();
        _queues.Add(added);
        return added;
    }

    void ThrowIfDisposed()
    {
        if (!IsRunning)
            throw new ObjectDisposedException(null, "Scheduler is disposed");
    }

    IDisposable IScheduler.Schedule<TState>(TState state, Func<IScheduler, TState, IDisposable> action) =>
        Combine(state, action, _atOnce);

    IDisposable IScheduler.Schedule<TState>(TState state, TimeSpan dueTime, Func<IScheduler, TState, IDisposable> action) =>
        Combine(state, action, Now + Scheduler.Normalize(dueTime));

    IDisposable IScheduler.Schedule<TState>(TState state, DateTimeOffset dueTime, Func<IScheduler, TState, IDisposable> action) =>
        Combine(state, action, dueTime);

    /// <summary>Schedules work so that cancelling it also cancels what it has started itself.</summary>
    IDisposable Combine<TState>(TState state, Func<IScheduler, TState, IDisposable> action, DateTimeOffset due)
    {
        var started = new SingleAssignmentDisposable();
        return StableCompositeDisposable.Create(Add(due, () => started.Disposable = action(this, state)), started);
    }

    sealed class Cancellation(TickScheduler scheduler, long number) : IDisposable
    {
        public void Dispose() => scheduler.Cancel(number);
    }
}
