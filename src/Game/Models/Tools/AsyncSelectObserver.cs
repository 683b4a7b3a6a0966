using System.Reactive.Disposables;
using System.Threading;
using Engine;

namespace Game.Models;

/// <summary>
/// Turns every value of a stream into another one by work that takes its time. Results come in the order in which that work ends.
/// </summary>
/// <param name="maximum">How many values are worked on at once; 0 for all.</param>
public abstract class AsyncSelectObserver<T, TResult>(IObservable<T> source, IObserver<TResult> observer, long maximum = 0)
    : IObserver<T>, IDisposable
{
    readonly Lock _gate = new();   // values may come from other threads
    readonly Queue<T> _queue = [];
    readonly SingleAssignmentDisposable _subscription = new();
    long _running;

    /// <summary>Begins to follow the stream, until the result is disposed.</summary>
    public IDisposable Run()
    {
        _subscription.Disposable = source.Subscribe(this);
        return this;
    }

    protected abstract Task<TResult> SelectAsync(T value);

    public void OnNext(T value)
    {
        lock (_gate)
            _queue.Enqueue(value);
        StartNext();
    }

    public void OnError(Exception error)
    {
        observer.OnError(error);
        Dispose();
    }

    public void OnCompleted()
    {
        observer.OnCompleted();
        Dispose();
    }

    public void Dispose()
    {
        _subscription.Dispose();
        lock (_gate)
            _queue.Clear();
    }

    void StartNext()
    {
        T? value;
        lock (_gate)
        {
            if ((maximum > 0 && _running >= maximum) || !_queue.TryDequeue(out value))
                return;
            _running++;
        }
        Process(value).Forget();
    }

    async Task Process(T value)
    {
        TResult result;
        try
        {
            result = await SelectAsync(value);
        }
        catch (Exception error)
        {
            Interlocked.Decrement(ref _running);
            OnError(error);
            return;
        }
        Interlocked.Decrement(ref _running);
        observer.OnNext(result);
        StartNext();
    }
}
