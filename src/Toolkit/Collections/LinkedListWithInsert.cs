using System.Collections;
using System.Threading;

namespace Varnholt.Tools.Collections;

/// <summary>
/// A linked list whose nodes are handles: whoever holds the node of an element can take it out by disposing it,
/// once, without knowing the list. Elements are compared by identity.
/// </summary>
/// <remarks>
/// A walk sees changes as they happen. Disposing the node that it stands on ends it, so read
/// <see cref="ListNode.Next"/> first where that may happen.
/// </remarks>
public sealed class LinkedListWithInsert<T> : IEnumerable<T> where T : class
{
    int _size;
    ListNode? _root;
    ListNode? _last;

    public int Count => _size;

    public ListNode AddFirst(T obj) => Link(obj, previous: null);

    public ListNode AddLast(T obj) => Link(obj, _last);

    /// <summary>Adds after the node, or at the end when there is none or it was disposed.</summary>
    public ListNode InsertAfter(T value, ListNode? afterValue) =>
        Link(value, afterValue == null || afterValue.IsDisposed ? _last : afterValue);

    /// <summary>
    /// Adds after the first node of that element, at the end when there is none, and after the first node of all for a missing element.
    /// </summary>
    public ListNode InsertAfter(T value, T? afterValue) =>
        Link(value, afterValue == null ? _root : Find(afterValue) ?? _last);

    public bool Remove(ListNode node) => node.TryDispose();

    public bool Remove(T value) => Find(value)?.TryDispose() ?? false;

    public Enumerator GetEnumerator() => new(this);

    IEnumerator<T> IEnumerable<T>.GetEnumerator() => GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    ListNode? Find(T value)
    {
        var node = _root;
        while (node != null && !ReferenceEquals(node.Value, value))
            node = node.Next;
        return node;
    }

    ListNode Link(T value, ListNode? previous)
    {
        Interlocked.Increment(ref _size);
        var node = new ListNode(this, value);
        var next = previous == null ? _root : previous.Next;

        node.Previous = previous;
        node.Next = next;
        if (previous == null)
            _root = node;
        else
            previous.Next = node;
        if (next == null)
            _last = node;
        else
            next.Previous = node;
        return node;
    }

    void UnsubscribeNode(ListNode wrapper)
    {
        Interlocked.Decrement(ref _size);
        if (wrapper == _root)
            _root = wrapper.Next;
        if (wrapper == _last)
            _last = wrapper.Previous;
        if (wrapper.Previous != null)
            wrapper.Previous.Next = wrapper.Next;
        if (wrapper.Next != null)
            wrapper.Next.Previous = wrapper.Previous;
    }

    /// <summary>The place of one element in its list.</summary>
    public sealed class ListNode : IDisposable
    {
        LinkedListWithInsert<T>? _list;

        internal ListNode(LinkedListWithInsert<T> list, T value) => (_list, Value) = (list, value);

        public T Value { get; }

        public ListNode? Previous { get; internal set; }

        public ListNode? Next { get; internal set; }

        public bool IsDisposed => _list == null;

        /// <summary>Takes the element out of its list; false when that has happened before.</summary>
        public bool TryDispose()
        {
            if (IsDisposed)
                return false;
            Dispose();
            return true;
        }

        public void Dispose()
        {
            Interlocked.Exchange(ref _list, null)?.UnsubscribeNode(this);
            Previous = null;
            Next = null;
        }
    }

    public struct Enumerator : IEnumerator<T>
    {
        readonly LinkedListWithInsert<T> _list;
        bool _iterating;
        ListNode? _current;

        internal Enumerator(LinkedListWithInsert<T> list) => _list = list;

        /// <summary>The present element; nothing before the first step and after the last.</summary>
        public readonly T Current => _current?.Value!;

        readonly object IEnumerator.Current => Current;

        public bool MoveNext()
        {
            _current = _iterating ? _current?.Next : _list._root;
            _iterating = true;
            return _current != null;
        }

        public void Reset()
        {
            _current = null;
            _iterating = false;
        }

        public readonly void Dispose() { }
    }
}
