/*
 * Forwards each step to a keyed walk held by value and gives only its value.
 */
using System.Collections;

namespace Varnholt.Tools.Collections;

/// <summary>Walks the values of a multi-key dictionary without their keys.</summary>
public struct ValueWalk<TLevel, TWalk, TValue> : IEnumerator<TValue> where TWalk : struct, IKeyedWalk<TLevel, TWalk, TValue>
{
    /// <summary>
    /// Not readonly, or MoveNext would advance a temporary copy and the walk would stand still.
    /// </summary>
    TWalk _walk;

    internal ValueWalk(TWalk walk) => _walk = walk;

    public readonly TValue Current => _walk.Value;

    readonly object? IEnumerator.Current => Current;

    public bool MoveNext() => _walk.MoveNext();

    public readonly void Reset() => throw new NotSupportedException();

    public void Dispose() => _walk.Dispose();
}
