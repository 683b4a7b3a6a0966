/*
 * Chains chunks of equal capacity: Add fills the tail chunk and links a new one once it is full,
 * so an item's place follows from its index by division. The indexer's getter and setter both go
 * through PrepareForReadIndex, which moves a shared cursor chunk by chunk from where the last
 * access left it. Enumeration walks from the head and leaves that cursor alone. Clear returns the
 * chunks and starts again with an empty one, while Dispose leaves none.
 */
using System.Buffers;
using System.Collections;

namespace Varnholt.Tools.Collections;

/// <summary>
/// A long sequence that only grows, in chunks from the shared array pool: appending never copies what is there.
/// Reading near the last read position is fast; even reading is for one thread at a time.
/// </summary>
/// <remarks>Dispose it to give the chunks back; it cannot be used afterwards.</remarks>
public sealed class UnrolledLinkedList<T> : IList<T>, IDisposable
{
    /// <summary>
    /// Slots used per chunk; the pool may rent longer arrays, so Items.Length cannot stand in for
    /// it.
    /// </summary>
    readonly int _nodeSize;
    int _count;
    Node _head;
    Node _tail;
    /// <summary>
    /// Items in the tail chunk; the chunks before it are full.
    /// </summary>
    int _lastNodeCount;
    /// <summary>
    /// Number of the chunk, not of the item, that _lastReaded points to; both must change together.
    /// </summary>
    int _lastReadedIndex;
    Node _lastReaded;

    public UnrolledLinkedList(int nodeSize = 64)
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(nodeSize, 1);
        _nodeSize = nodeSize;
        _head = _tail = _lastReaded = new Node(nodeSize);
    }

    public int Count => _count;

    public bool IsReadOnly => false;

    public T this[int index]
    {
        get
        {
            int offset = PrepareForReadIndex(index);
            return _lastReaded.Items[offset];
        }
        set
        {
            int offset = PrepareForReadIndex(index);
            _lastReaded.Items[offset] = value;
        }
    }

    public void Add(T item)
    {
        // With 64 slots, item 64 fills the tail and only item 65 links a second chunk, so a linked
        // tail is never empty.
        if (_lastNodeCount == _nodeSize)
        {
            var node = new Node(_nodeSize, item) { Previous = _tail };
            _tail.Next = node;
            _tail = node;
            _lastNodeCount = 1;
        }
        else
        {
            _tail.Items[_lastNodeCount++] = item;
        }
        _count++;
    }

    public void Clear()
    {
        DisposeNodes();
        _head = _tail = _lastReaded = new Node(_nodeSize);
        _count = _lastNodeCount = _lastReadedIndex = 0;
    }

    public void Dispose()
    {
        DisposeNodes();
        _head = _tail = _lastReaded = null!;
        _count = 0;
    }

    public IEnumerator<T> GetEnumerator()
    {
        for (var node = _head; node != null; node = node.Next)
        {
            int count = node.Next == null ? _lastNodeCount : _nodeSize;
            for (int i = 0; i < count; i++)
                yield return node.Items[i];
        }
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    int IList<T>.IndexOf(T item) => throw new NotImplementedException();

    void IList<T>.Insert(int index, T item) => throw new NotImplementedException();

    void IList<T>.RemoveAt(int index) => throw new NotImplementedException();

    bool ICollection<T>.Contains(T item) => throw new NotImplementedException();

    void ICollection<T>.CopyTo(T[] array, int arrayIndex) => throw new NotImplementedException();

    bool ICollection<T>.Remove(T item) => throw new NotImplementedException();

    int PrepareForReadIndex(int index)
    {
        if ((uint)index >= (uint)_count)
            throw new ArgumentOutOfRangeException(nameof(index));

        // Index 130 with 64 slots gives chunk 2, offset 2: from chunk 0 the cursor takes two steps
        // by Next, from chunk 3 one by Previous.
        var (wanted, offset) = Math.DivRem(index, _nodeSize);
        for (; _lastReadedIndex < wanted; _lastReadedIndex++)
            _lastReaded = _lastReaded.Next!;
        for (; _lastReadedIndex > wanted; _lastReadedIndex--)
            _lastReaded = _lastReaded.Previous!;
        return offset;
    }

    void DisposeNodes()
    {
        // Next can still be read after Dispose, since only the array goes back to the pool.
        for (var node = _head; node != null; node = node.Next)
            node.Dispose();
    }

    /// <summary>A chunk of the sequence. Only its list disposes it, and drops it right after.</summary>
    public sealed class Node : IDisposable
    {
        public readonly T[] Items;
        public Node? Next;
        public Node? Previous;

        public Node(int size) => Items = ArrayPool<T>.Shared.Rent(size);

        public Node(int size, T firstItem) : this(size) => Items[0] = firstItem;

        public void Dispose() => ArrayPool<T>.Shared.Return(Items);
    }
}
