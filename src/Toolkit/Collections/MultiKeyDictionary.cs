using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Varnholt.Tools.Collections;

/// <summary>
/// A dictionary with two keys: a dictionary by the first to dictionaries by the second. Its own operations act
/// on the first keys; a level stays when its last value is taken out, so filling it again allocates nothing.
/// </summary>
public class MultiKeyDictionary<TKey1, TKey2, TValue> : Dictionary<TKey1, Dictionary<TKey2, TValue>>
    where TKey1 : notnull where TKey2 : notnull
{
    public TValue this[TKey1 key1, TKey2 key2]
    {
        get => this[key1][key2];
        set
        {
            var level = GetOrCreateLevel(key1);
            level[key2] = value;
            Changed(level);
        }
    }

    /// <summary>Stores a value under a pair of keys that has none.</summary>
    public void Add(TKey1 key1, TKey2 key2, TValue value) => GetOrCreateLevel(key1).Add(key2, value);

    public bool ContainsKeys(TKey1 key1, TKey2 key2) => TryGetValue(key1, out var level) && level.ContainsKey(key2);

    public bool TryGetValue(TKey1 key1, TKey2 key2, [MaybeNullWhen(false)] out TValue value)
    {
        if (TryGetValue(key1, out var level))
            return level.TryGetValue(key2, out value);
        value = default;
        return false;
    }

    /// <summary>Takes the value out.</summary>
    public bool TryPopValue(TKey1 key1, TKey2 key2, [MaybeNullWhen(false)] out TValue value)
    {
        if (TryGetValue(key1, out var level) && level.Remove(key2, out value))
        {
            Changed(level);
            return true;
        }
        value = default;
        return false;
    }

    public KeyedSequence<TValue, ValueWalk<MultiKeyDictionary<TKey1, TKey2, TValue>, Walk, TValue>> GetValues() =>
        new(new(Walk.Over(this)));

    /// <summary>Every value with its keys, those under one first key together.</summary>
    public KeyedSequence<(TKey1 Key1, TKey2 Key2, TValue Value), Walk> GetContent() => new(Walk.Over(this));

    Dictionary<TKey2, TValue> GetOrCreateLevel(TKey1 key1)
    {
        if (TryGetValue(key1, out var known))
            return known;
        var level = new Level();
        Add(key1, level);
        return level;
    }

    static void Changed(Dictionary<TKey2, TValue> level)
    {
        if (level is Level own)
            own.Changes++;
    }

    /// <summary>
    /// An inner dictionary that counts its changes: the platform's own lets a walk go on after a value was replaced or removed.
    /// </summary>
    sealed class Level : Dictionary<TKey2, TValue>
    {
        public int Changes;
    }

    /// <summary>Goes through the values of one inner dictionary.</summary>
    struct LevelWalk : IKeyedWalk<Dictionary<TKey2, TValue>, LevelWalk, TValue>
    {
        Dictionary<TKey2, TValue>.Enumerator _pairs;
        Level? _level;
        int _changes;

        public static LevelWalk Over(Dictionary<TKey2, TValue> level) => new()
        {
            _pairs = level.GetEnumerator(),
            _level = level as Level,
            _changes = (level as Level)?.Changes ?? 0,
        };

        public readonly TKey2 Key => _pairs.Current.Key;

        public readonly TValue Value => _pairs.Current.Value;

        public bool MoveNext()
        {
            if (_level != null && _level.Changes != _changes)
                throw new InvalidOperationException("Collection was modified; enumeration operation may not execute.");
            return _pairs.MoveNext();
        }

        public readonly void Dispose() { }
    }

    public struct Walk : IEnumerator<(TKey1 Key1, TKey2 Key2, TValue Value)>,
        IKeyedWalk<MultiKeyDictionary<TKey1, TKey2, TValue>, Walk, TValue>
    {
        NestedWalk<TKey1, Dictionary<TKey2, TValue>, LevelWalk, TValue> _levels;

        public static Walk Over(MultiKeyDictionary<TKey1, TKey2, TValue> level) => new() { _levels = new(level) };

        public (TKey1 Key1, TKey2 Key2, TValue Value) Current { get; private set; }

        readonly object IEnumerator.Current => Current;

        public readonly TValue Value => Current.Value;

        public bool MoveNext()
        {
            if (!_levels.MoveNext())
                return false;
            Current = new(_levels.Key, _levels.Inner.Key, _levels.Inner.Value);
            return true;
        }

        public readonly void Reset() => throw new NotSupportedException();

        public void Dispose() => _levels.Dispose();
    }
}
