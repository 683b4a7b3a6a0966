namespace Varnholt.Tools;

/// <summary>The nodes of one kind that a cache hands out in turn.</summary>
public sealed class JSONCacheLine<T> where T : JSONNode, new()
{
    readonly List<T> _pool;
    readonly int _preAllocate;
    int _nextFree;

    public JSONCacheLine(int capacity, int preAllocate)
    {
        _pool = new List<T>(capacity);
        _preAllocate = preAllocate;
    }

    /// <summary>How many nodes were handed out without being created for it.</summary>
    public int AllocationSaved { get; private set; }

    public int PoolSize => _pool.Count;

    public T New()
    {
        if (_nextFree == _pool.Count)
        {
            for (int i = 0; i < _preAllocate; i++)
                _pool.Add(new T());
            AllocationSaved -= _preAllocate;
        }
        AllocationSaved++;
        return _pool[_nextFree++];
    }

    public void Free() => _nextFree = 0;
}
