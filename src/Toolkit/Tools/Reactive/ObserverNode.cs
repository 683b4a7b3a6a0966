using System.Threading;

namespace Varnholt.Tools.Rx;

/// <summary>
/// A subscription: a link in the chain of its list, and the handle that ends it. It keeps its links after
/// that, so that a push that stands on it finds the way to the observers behind it.
/// </summary>
public sealed class ObserverNode<T>(IObserverNodeList<T> list, IObserver<T> observer) : IObserver<T>, IDisposable
{
    IObserverNodeList<T>? _list = list;

    public ObserverNode<T>? Previous { get; internal set; }

    public ObserverNode<T>? Next { get; internal set; }

    public bool IsDisposed => Volatile.Read(ref _list) == null;

    public void OnNext(T value) => observer.OnNext(value);

    public void OnError(Exception error) => observer.OnError(error);

    public void OnCompleted() => observer.OnCompleted();

    public void Dispose() => Interlocked.Exchange(ref _list, null)?.UnsubscribeNode(this);
}
