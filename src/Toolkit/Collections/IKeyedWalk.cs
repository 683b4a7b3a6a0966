namespace Varnholt.Tools.Collections;

/// <summary>A walk over one level of a multi-key dictionary and all below it.</summary>
public interface IKeyedWalk<TLevel, TSelf, TValue> : IDisposable where TSelf : struct, IKeyedWalk<TLevel, TSelf, TValue>
{
    static abstract TSelf Over(TLevel level);

    /// <summary>The value at which the walk stands.</summary>
    TValue Value { get; }

    bool MoveNext();
}
