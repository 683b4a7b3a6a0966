/*
 * Wraps a Dictionary and tells its changes through one emitter per kind, so that observers can
 * keep a mirror of the content. A change goes one way: _items first, then the emitter of its kind,
 * then Changed, then _count if the number can differ. Observers run inside the changing call and
 * already read the new content and Count, while CountValue holds the former number until the end.
 * The explicit interface members that change something call the public Add and Remove, so their
 * changes are told as well.
 */
using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Reactive;

namespace Engine;

public readonly record struct MapAdd<TKey, TValue>(TKey Key, TValue Value);

public readonly record struct MapRemove<TKey, TValue>(TKey Key, TValue Value);

public readonly record struct MapReplace<TKey, TValue>(TKey Key, TValue Old, TValue New);

/// <summary>A dictionary whose changes can be followed, each kind by itself. Clearing it is told as one reset.</summary>
public sealed class ReactiveDictionary<TKey, TValue> : IDictionary<TKey, TValue>, IReadOnlyDictionary<TKey, TValue>, IChanging
    where TKey : notnull
{
    readonly Dictionary<TKey, TValue> _items;
    readonly Emitter<MapAdd<TKey, TValue>> _adds = new();
    readonly Emitter<MapRemove<TKey, TValue>> _removes = new();
    readonly Emitter<MapReplace<TKey, TValue>> _replaces = new();
    readonly Emitter<Unit> _resets = new();
    readonly ReactiveValue<int> _count = new(0);
    Emitter<Unit>? _changed;

    public ReactiveDictionary(IEqualityComparer<TKey>? comparer = null) => _items = new(comparer);

    public IObservable<MapAdd<TKey, TValue>> Added => _adds;
    public IObservable<MapRemove<TKey, TValue>> Removed => _removes;
    public IObservable<MapReplace<TKey, TValue>> Replaced => _replaces;
    public IObservable<Unit> Cleared => _resets;
    public IReadOnlyReactiveValue<int> CountValue => _count;

    /// <summary>
    /// Made when first asked for; until then the mutators skip it. Nothing is lost by that, since
    /// an emitter does not repeat past changes.
    /// </summary>
    IObservable<Unit> IChanging.Changed => _changed ??= new();

    public int Count => _items.Count;
    public bool IsReadOnly => false;
    public Dictionary<TKey, TValue>.KeyCollection Keys => _items.Keys;
    public Dictionary<TKey, TValue>.ValueCollection Values => _items.Values;
    ICollection<TKey> IDictionary<TKey, TValue>.Keys => _items.Keys;
    ICollection<TValue> IDictionary<TKey, TValue>.Values => _items.Values;
    IEnumerable<TKey> IReadOnlyDictionary<TKey, TValue>.Keys => _items.Keys;
    IEnumerable<TValue> IReadOnlyDictionary<TKey, TValue>.Values => _items.Values;

    public TValue this[TKey key]
    {
        get => _items[key];
        set
        {
            if (_items.TryGetValue(key, out var old))
            {
                _items[key] = value;
                // Setting an equal value is told too. The key told is the caller's: under a
                // comparer that ignores case, the dictionary may keep "a" while this tells "A".
                _replaces.OnNext(new(key, old, value));
                _changed?.OnNext(Unit.Default);
            }
            else
                Add(key, value);
        }
    }

    public void Add(TKey key, TValue value)
    {
        // Throws on a key that is already present, before anybody is told.
        _items.Add(key, value);
        _adds.OnNext(new(key, value));
        _changed?.OnNext(Unit.Default);
        // Reads Count anew, as an observer may have changed the dictionary meanwhile. If one adds
        // a second entry during the first Add, the inner call tells 2, and the outer one finds 2
        // in place and stays silent.
        _count.Value = Count;
    }

    public bool Remove(TKey key)
    {
        if (!_items.Remove(key, out var value))
            return false;
        _removes.OnNext(new(key, value));
        _changed?.OnNext(Unit.Default);
        _count.Value = Count;
        return true;
    }

    public void Clear()
    {
        if (Count == 0)
            return;
        _items.Clear();
        // The entries are not told one by one as removed, so a mirror has to empty itself here.
        _resets.OnNext(Unit.Default);
        _changed?.OnNext(Unit.Default);
        _count.Value = 0;
    }

    public bool ContainsKey(TKey key) => _items.ContainsKey(key);

    public bool TryGetValue(TKey key, [MaybeNullWhen(false)] out TValue value) => _items.TryGetValue(key, out value);

    public Dictionary<TKey, TValue>.Enumerator GetEnumerator() => _items.GetEnumerator();

    IEnumerator<KeyValuePair<TKey, TValue>> IEnumerable<KeyValuePair<TKey, TValue>>.GetEnumerator() => _items.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => _items.GetEnumerator();

    void ICollection<KeyValuePair<TKey, TValue>>.Add(KeyValuePair<TKey, TValue> item) => Add(item.Key, item.Value);

    bool ICollection<KeyValuePair<TKey, TValue>>.Contains(KeyValuePair<TKey, TValue> item) =>
        ((ICollection<KeyValuePair<TKey, TValue>>)_items).Contains(item);

    void ICollection<KeyValuePair<TKey, TValue>>.CopyTo(KeyValuePair<TKey, TValue>[] array, int index) =>
        ((ICollection<KeyValuePair<TKey, TValue>>)_items).CopyTo(array, index);

    /// <summary>
    /// Takes the entry away only if its value matches too: the pair (a, 2) leaves an entry a = 1
    /// alone and gives false.
    /// </summary>
    bool ICollection<KeyValuePair<TKey, TValue>>.Remove(KeyValuePair<TKey, TValue> item) =>
        ((ICollection<KeyValuePair<TKey, TValue>>)this).Contains(item) && Remove(item.Key);
}
