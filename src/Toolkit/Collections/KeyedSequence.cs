using System.Collections;

namespace Varnholt.Tools.Collections;

/// <summary>
/// What a <see cref="MultiKeyDictionary{TKey1, TKey2, TValue}"/> holds, walked anew by every loop. A loop over it
/// allocates nothing.
/// </summary>
public readonly struct KeyedSequence<TItem, TWalk> : IEnumerable<TItem> where TWalk : struct, IEnumerator<TItem>
{
    readonly TWalk _start;

    internal KeyedSequence(TWalk start) => _start = start;

    public TWalk GetEnumerator() => _start;

    IEnumerator<TItem> IEnumerable<TItem>.GetEnumerator() => _start;

    IEnumerator IEnumerable.GetEnumerator() => _start;
}
