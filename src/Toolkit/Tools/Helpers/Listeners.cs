namespace Varnholt.Tools;

/// <summary>
/// Holds those who listen to an event that thousands may listen to, such as a value that every row of a list shows. Unlike those of
/// a plain event, listeners come and go without a copy of all the others. Who comes or goes while they are being called
/// counts from the next time on. For one thread.
/// </summary>
public struct Listeners<T> where T : Delegate
{
    T? _only;            // most events have one listener, and a list would cost more than that
    T[]? _all;           // from the second one on
    int _count;          // of these
    int _lastRemoved;    // neighbours tend to leave together
    int _calls;          // that are going through the array

    internal readonly T? Only => _only;

    public void Add(T? listener)
    {
        if (listener == null)
            return;
        if (_all == null && _only == null)
        {
            _only = listener;
            return;
        }
        if (_all == null)
        {
            _all = [_only!, null!];
            _count = 1;
            _only = null;
        }
        else if (_count == _all.Length)
            CopyAll(Math.Max(2, _count * 2));
        _all[_count++] = listener;
    }

    public void Remove(T? listener)
    {
        if (_only != null && _only == listener)
            _only = null;
        int index = Find(listener);
        if (index < 0)
            return;
        if (_calls > 0)
            CopyAll(_all!.Length);
        _lastRemoved = index;
        _count--;
        Array.Copy(_all!, index + 1, _all!, index, _count - index);
        _all![_count] = null!;
    }

    /// <summary>Moves the listeners to a new array. Those who are being called stay in the old one.</summary>
    void CopyAll(int capacity)
    {
        var copy = new T[capacity];
        Array.Copy(_all!, copy, _count);
        (_all, _calls) = (copy, 0);
    }

    readonly int Find(T? listener)
    {
        int start = Math.Min(_lastRemoved, _count);
        for (int step = 0; step <= _count; step++)
        {
            if (start + step < _count && _all![start + step] == listener)
                return start + step;
            if (step <= start && start - step < _count && _all![start - step] == listener)
                return start - step;
        }
        return -1;
    }

    internal ReadOnlySpan<T> BeginCalls(out T[]? all)
    {
        if (_all != null)
            _calls++;
        all = _all;
        return new(all, 0, _count);
    }

    internal void EndCalls(T[]? all)
    {
        if (all != null && all == _all)
            _calls--;
    }
}

public static class ListenersExtensions
{
    public static void Invoke(this ref Listeners<Action> listeners)
    {
        if (listeners.Only is { } only)
        {
            only();
            return;
        }
        var calls = listeners.BeginCalls(out var all);
        try
        {
            foreach (var listener in calls)
                listener();
        }
        finally
        {
            listeners.EndCalls(all);
        }
    }

    public static void Invoke<T>(this ref Listeners<Action<T>> listeners, T argument)
    {
        if (listeners.Only is { } only)
        {
            only(argument);
            return;
        }
        var calls = listeners.BeginCalls(out var all);
        try
        {
            foreach (var listener in calls)
                listener(argument);
        }
        finally
        {
            listeners.EndCalls(all);
        }
    }
}
