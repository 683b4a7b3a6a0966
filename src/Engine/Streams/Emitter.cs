using System.Reactive.Disposables;

namespace Engine;

/// <summary>
/// A stream that code pushes values into. Observers are told in the order in which they came;
/// one that throws is logged and does not stop the others. Pushing allocates nothing.
/// </summary>
public sealed class Emitter<T> : IObservable<T>, IObserver<T>, IDisposable
{
    IObserver<T>[] _observers = [];
    bool _hasEnded;
    Exception? _error;

    public void OnNext(T value) => Push(in value);

    /// <summary>Tells a value, which is read anew for each observer: who comes after one that has changed it gets the new one.</summary>
    internal void Push(ref readonly T value)
    {
        // The array is replaced, never changed, so observers may come and go meanwhile.
        var observers = _observers;
        foreach (var observer in observers)
        {
            try
            {
                if (observers == _observers || Array.IndexOf(_observers, observer) >= 0)
                    observer.OnNext(value);
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
        }
    }

    public void OnError(Exception error) => End(error);

    public void OnCompleted() => End(null);

    void End(Exception? error)
    {
        if (_hasEnded)
            return;
        (_hasEnded, _error) = (true, error);
        var observers = _observers;
        _observers = [];
        foreach (var observer in observers)
        {
            try
            {
                if (error == null)
                    observer.OnCompleted();
                else
                    observer.OnError(error);
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
        }
    }

    public IDisposable Subscribe(IObserver<T> observer)
    {
        if (_hasEnded)
        {
            if (_error == null)
                observer.OnCompleted();
            else
                observer.OnError(_error);
            return Disposable.Empty;
        }
        _observers = [.. _observers, observer];
        return new Subscription(this, observer);
    }

    /// <summary>Forgets the observers without telling them.</summary>
    public void Dispose() => (_hasEnded, _observers) = (true, []);

    sealed class Subscription(Emitter<T> source, IObserver<T> observer) : IDisposable
    {
        Emitter<T>? _source = source;

        public void Dispose()
        {
            if (_source is not { } source)
                return;
            _source = null;
            var at = Array.IndexOf(source._observers, observer);
            if (at >= 0)
                source._observers = [.. source._observers.AsSpan(0, at), .. source._observers.AsSpan(at + 1)];
        }
    }
}
