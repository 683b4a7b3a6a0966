namespace Varnholt.Tools.Collections;

/// <summary>
/// Walks the levels under each first key in turn. A change of a level that it stands in makes the next step
/// fail, and after that the walk is over.
/// </summary>
struct NestedWalk<TKey, TLevel, TInner, TValue> where TKey : notnull where TInner : struct, IKeyedWalk<TLevel, TInner, TValue>
{
    enum Phase : byte
    {
        New,
        Inside,
        Finished,
    }

    readonly Dictionary<TKey, TLevel> _levels;
    Dictionary<TKey, TLevel>.Enumerator _outer;
    Phase _phase;

    public TKey Key;
    public TInner Inner;

    public NestedWalk(Dictionary<TKey, TLevel> levels) : this() => (_levels, Key) = (levels, default!);

    public bool MoveNext()
    {
        var phase = _phase;
        if (phase == Phase.Finished)
            return false;

        _phase = Phase.Finished;   // stays so when a step below fails
        if (phase == Phase.New)
            _outer = _levels.GetEnumerator();
        bool isInside = phase == Phase.Inside;
        while (!isInside || !Inner.MoveNext())
        {
            if (!_outer.MoveNext())
                return false;
            (Key, var level) = _outer.Current;
            Inner = TInner.Over(level);
            isInside = true;
        }
        _phase = Phase.Inside;
        return true;
    }

    public void Dispose() => _phase = Phase.Finished;
}
