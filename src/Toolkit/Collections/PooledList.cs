using System.Buffers;
using System.Collections;
using System.Runtime.CompilerServices;

namespace Varnholt.Tools.Collections;

/// <summary>
/// A temporary list that costs nothing once warm: both the list and its array are recycled.
/// Rent it at the start of a scope and dispose it at the end; there is no constructor to call.
/// </summary>
/// <remarks>A list that is forgotten instead of disposed comes back when it is collected.</remarks>
public sealed class PooledList<T> : IList<T>, IReadOnlyList<T>, IDisposable
{
    const int DefaultCapacity = 32;
    const int DefaultPoolCapacity = 8;

    static readonly Stack<PooledList<T>> _pool = new(DefaultPoolCapacity);
    static readonly T[] _emptyArray = [];

    T[] _array;
    int _count;
    bool _clearArrayOnResizes;
    bool _finalized;
    bool _inpool;

    PooledList(int capacity, bool clearArrayOnResizes)
    {
        _array = ArrayPool<T>.Shared.Rent(capacity);
        _clearArrayOnResizes = clearArrayOnResizes;
    }

    ~PooledList()
    {
        _finalized = true;
        Return(this, clearArray: false);
    }

    /// <param name="clearArrayOnResizes">Whether slots that fall free are reset, so that they hold on to nothing.</param>
    public static PooledList<T> Rent(int capacity = 0, bool clearArrayOnResizes = true)
    {
        if (capacity == 0)
            capacity = DefaultCapacity;

        lock (_pool)
        {
            if (_pool.Count == 0)
                return new PooledList<T>(capacity, clearArrayOnResizes);

            // The array comes first: if there is no memory for it, the list stays in the pool.
            var array = ArrayPool<T>.Shared.Rent(capacity);
            var list = _pool.Pop();
            list._inpool = false;
            list._count = 0;
            list._clearArrayOnResizes = clearArrayOnResizes;
            list._array = array;
            if (list._finalized)
            {
                list._finalized = false;
                GC.ReRegisterForFinalize(list);
            }
            return list;
        }
    }

    public static PooledList<T> RentAndClone(ReadOnlySpan<T> source, bool clearArrayOnResizes = true)
    {
        var list = Rent(source.Length, clearArrayOnResizes);
        source.CopyTo(list._array);
        list._count = source.Length;
        return list;
    }

    public static PooledList<T> RentAndClone(IEnumerable<T> source, int suggestCapacity, bool clearArrayOnResizes = true)
    {
        var list = Rent(suggestCapacity, clearArrayOnResizes);
        list.AddRange(source);
        return list;
    }

    public static PooledList<T> RentAndClone(IEnumerable<T> source, bool clearArrayOnResizes = true) =>
        RentAndClone(source, 0, clearArrayOnResizes);

    public static PooledList<T> RentAndClone(IReadOnlyList<T> source, bool clearArrayOnResizes = true)
    {
        var list = Rent(0, clearArrayOnResizes);
        for (int i = 0; i < source.Count; i++)
            list.Add(source[i]);
        return list;
    }

    /// <summary>Takes a list back. Returning it twice is harmless as long as nobody has rented it again.</summary>
    public static void Return(PooledList<T>? list, bool clearArray = true)
    {
        if (list == null)
            return;

        var array = list._array;
        list._array = _emptyArray;
        list._count = 0;
        if (array != null && array != _emptyArray)
            ArrayPool<T>.Shared.Return(array, clearArray);

        if (list._inpool)
            return;

        lock (_pool)
        {
            if (_pool.Count < DefaultPoolCapacity)
            {
                list._inpool = true;
                _pool.Push(list);
                return;
            }
        }

        // The pool keeps its lists from being collected; one that finds no room there has nothing left to save.
        GC.SuppressFinalize(list);
        list._finalized = true;
    }

    public void Dispose() => Return(this, clearArray: false);

    /// <summary>The array behind the list: at least <see cref="Count"/> long, with old values after that.</summary>
    public T[] RAWData => _array;

    public bool IsReadOnly => false;

    /// <summary>The length. Setting it sizes the list for filling by index; new slots hold whatever the array held.</summary>
    public int Count
    {
        get => _count;
        set
        {
            ArgumentOutOfRangeException.ThrowIfNegative(value);
            if (value > _array.Length)
                ReplaceArray(GrownCopy(value));
            _count = value;
        }
    }

    public T this[int index]
    {
        get
        {
            if ((uint)index >= (uint)_count)
                throw new IndexOutOfRangeException();
            return _array[index];
        }
        set
        {
            if ((uint)index >= (uint)_count)
                throw new IndexOutOfRangeException();
            _array[index] = value;
        }
    }

    public void Add(T item)
    {
        var array = _array;
        int count = _count;
        if (count + 1 < array.Length)
        {
            _count = count + 1;
            array[count] = item;
        }
        else
        {
            AddToLargerArray(item);
        }
    }

    public void AddRange(IEnumerable<T> items)
    {
        foreach (var item in items)
            Add(item);
    }

    public void Insert(int index, T item)
    {
        if ((uint)index > (uint)_count)
            throw new ArgumentOutOfRangeException(nameof(index));

        if (_count + 1 < _array.Length)
        {
            Array.Copy(_array, index, _array, index + 1, _count - index);
            _array[index] = item;
        }
        else
        {
            var larger = ArrayPool<T>.Shared.Rent(_count + 1);
            Array.Copy(_array, larger, index);
            Array.Copy(_array, index, larger, index + 1, _count - index);
            larger[index] = item;
            ReplaceArray(larger);
        }
        _count++;
    }

    public void RemoveAt(int index)
    {
        if ((uint)index >= (uint)_count)
            throw new ArgumentOutOfRangeException(nameof(index));

        int last = _count - 1;
        Array.Copy(_array, index + 1, _array, index, last - index);
        _count = last;
        if (_clearArrayOnResizes)
            _array[last] = default!;
    }

    public bool Remove(T item)
    {
        int index = IndexOf(item);
        if (index < 0)
            return false;
        RemoveAt(index);
        return true;
    }

    public int IndexOf(T item) => Array.IndexOf(_array, item, 0, _count);

    public bool Contains(T item) => IndexOf(item) >= 0;

    public void Clear()
    {
        int count = _count;
        _count = 0;
        if (_clearArrayOnResizes)
            Array.Clear(_array, 0, count);
    }

    public void CopyTo(T[] array, int arrayIndex) => Array.Copy(_array, 0, array, arrayIndex, _count);

    /// <summary>Sorts the list. Equal elements may change their order.</summary>
    public void Sort() => Array.Sort(_array, 0, _count);

    /// <inheritdoc cref="Sort()"/>
    public void Sort(IComparer<T>? comparer) => Array.Sort(_array, 0, _count, comparer);

    /// <inheritdoc cref="Sort()"/>
    public void Sort(Comparison<T> comparison) => _array.AsSpan(0, _count).Sort(comparison);

    public PooledListEnumerator GetEnumerator() => new(this);

    IEnumerator<T> IEnumerable<T>.GetEnumerator() => new PooledListIterator(this);

    IEnumerator IEnumerable.GetEnumerator() => new PooledListIterator(this);

    [MethodImpl(MethodImplOptions.NoInlining)]
    void AddToLargerArray(T item)
    {
        var larger = GrownCopy(_count + 1);
        larger[_count] = item;
        _count++;
        ReplaceArray(larger);
    }

    T[] GrownCopy(int capacity)
    {
        // The pool rounds up to its next size class, which makes the growth geometric.
        var larger = ArrayPool<T>.Shared.Rent(capacity);
        Array.Copy(_array, larger, _count);
        return larger;
    }

    void ReplaceArray(T[] larger)
    {
        var old = _array;
        _array = larger;
        if (old != _emptyArray)
            ArrayPool<T>.Shared.Return(old, _clearArrayOnResizes && RuntimeHelpers.IsReferenceOrContainsReferences<T>());
    }

    /// <summary>Walks the list as it is at each step: elements added during the walk are visited too.</summary>
    public struct PooledListEnumerator
    {
        readonly PooledList<T> list;
        int index;   // one past the current element

        internal PooledListEnumerator(PooledList<T> list) => this.list = list;

        public readonly T Current
        {
            get
            {
                var array = list._array;
                int at = index - 1;
                if ((uint)at >= (uint)array.Length)
                    ThrowNoCurrent();
                return array[at];
            }
        }

        public bool MoveNext() => ++index <= list._count;

        public void Reset() => index = 0;

        static void ThrowNoCurrent() => throw new InvalidOperationException();
    }

    /// <summary>Walks the list for those who know it only as a sequence.</summary>
    sealed class PooledListIterator(PooledList<T> list) : IEnumerator<T>
    {
        int _next;

        public T Current { get; private set; } = default!;

        object? IEnumerator.Current => Current;

        public bool MoveNext()
        {
            if ((uint)_next >= (uint)list._count)
            {
                _next = -1;
                return false;
            }
            Current = list._array[_next++];
            return true;
        }

        public void Reset() => throw new NotSupportedException();

        public void Dispose()
        {
        }
    }
}
