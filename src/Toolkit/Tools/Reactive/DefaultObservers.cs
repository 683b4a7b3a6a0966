using System.Reactive.Disposables;
using Engine;

namespace Varnholt.Tools.Rx;

/// <summary>
/// The observers of one observable value, in the order in which they subscribed. The owner keeps the value
/// and passes a reference to it; an observer that fails is logged and dropped, and the others go on.
/// </summary>
public sealed class DefaultObservers<T> : IObserverNodeList<T>
{
    ObserverNode<T>? _root;
    ObserverNode<T>? _last;

    public bool IsEmpty() => _root == null;

    /// <summary>
    /// Pushes the value to everybody. It is read again for each observer: when one of them changes it, those
    /// behind it get the new value.
    /// </summary>
    public void Invoke(in T value)
    {
        for (var node = _root; node != null; node = node.Next)
        {
            // A node that has left can still be reached through the links of another one that has left.
            if (node.IsDisposed)
                continue;

            try
            {
                node.OnNext(value);
            }
            catch (Exception error)
            {
                ReportFailure(node, error);
                node.Dispose();
            }
        }
    }

    /// <param name="emitOnSubscribe">Whether the observer gets the current value at once.</param>
    public IDisposable Subscribe(IObserver<T> observer, bool emitOnSubscribe, in T currentValue)
    {
        if (emitOnSubscribe)
        {
            try
            {
                observer.OnNext(currentValue);
            }
            catch (Exception error)
            {
                ReportFailure(observer, error);
                return Disposable.Empty;
            }
        }

        var node = new ObserverNode<T>(this, observer) { Previous = _last };
        if (_last != null)
            _last.Next = node;
        else
            _root = node;
        _last = node;
        return node;
    }

    void IObserverNodeList<T>.UnsubscribeNode(ObserverNode<T> node)
    {
        if (node == _root)
            _root = node.Next;
        if (node == _last)
            _last = node.Previous;
        if (node.Previous != null)
            node.Previous.Next = node.Next;
        if (node.Next != null)
            node.Next.Previous = node.Previous;
    }

    static void ReportFailure(IObserver<T> observer, Exception error)
    {
        Log.Exception(error);
        try
        {
            observer.OnError(error);
        }
        catch (Exception second)
        {
            // Observers made from a plain callback throw the error that they are given; it is logged already.
            if (second != error)
                Log.Exception(second);
        }
    }
}
