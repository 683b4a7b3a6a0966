using System.Collections;
using System.Diagnostics.CodeAnalysis;
using Varnholt.Tools.DictionaryExtensions;

namespace Varnholt.Tools.Collections;

/// <summary>A dictionary with four keys: a dictionary by the first to dictionaries with the others.</summary>
public class MultiKeyDictionary<TKey1, TKey2, TKey3, TKey4, TValue> : Dictionary<TKey1, MultiKeyDictionary<TKey2, TKey3, TKey4, TValue>>
    where TKey1 : notnull where TKey2 : notnull where TKey3 : notnull where TKey4 : notnull
{
    public TValue this[TKey1 key1, TKey2 key2, TKey3 key3, TKey4 key4]
    {
        get => this[key1][key2, key3, key4];
        set => this.GetOrCreateDefault(key1)[key2, key3, key4] = value;
    }

    public bool ContainsKeys(TKey1 key1, TKey2 key2, TKey3 key3, TKey4 key4) =>
        TryGetValue(key1, out var level) && level.ContainsKeys(key2, key3, key4);

    public bool TryGetValue(TKey1 key1, TKey2 key2, TKey3 key3, TKey4 key4, [MaybeNullWhen(false)] out TValue value)
    {
        if (TryGetValue(key1, out var level))
            return level.TryGetValue(key2, key3, key4, out value);
        value = default;
        return false;
    }

    /// <summary>Takes the value out.</summary>
    public bool TryPopValue(TKey1 key1, TKey2 key2, TKey3 key3, TKey4 key4, [MaybeNullWhen(false)] out TValue value)
    {
        if (TryGetValue(key1, out var level))
            return level.TryPopValue(key2, key3, key4, out value);
        value = default;
        return false;
    }

    public KeyedSequence<TValue, ValueWalk<MultiKeyDictionary<TKey1, TKey2, TKey3, TKey4, TValue>, Walk, TValue>> GetValues() =>
        new(new(Walk.Over(this)));

    /// <summary>Every value with its keys, those under one first key together.</summary>
    public KeyedSequence<(TKey1 Key1, TKey2 Key2, TKey3 Key3, TKey4 Key4, TValue Value), Walk> GetContent() => new(Walk.Over(this));

    public struct Walk : IEnumerator<(TKey1 Key1, TKey2 Key2, TKey3 Key3, TKey4 Key4, TValue Value)>,
        IKeyedWalk<MultiKeyDictionary<TKey1, TKey2, TKey3, TKey4, TValue>, Walk, TValue>
    {
        NestedWalk<TKey1, MultiKeyDictionary<TKey2, TKey3, TKey4, TValue>,
            MultiKeyDictionary<TKey2, TKey3, TKey4, TValue>.Walk, TValue> _levels;

        public static Walk Over(MultiKeyDictionary<TKey1, TKey2, TKey3, TKey4, TValue> level) => new() { _levels = new(level) };

        public (TKey1 Key1, TKey2 Key2, TKey3 Key3, TKey4 Key4, TValue Value) Current { get; private set; }

        readonly object IEnumerator.Current => Current;

        public readonly TValue Value => Current.Value;

        public bool MoveNext()
        {
            if (!_levels.MoveNext())
                return false;
            var below = _levels.Inner.Current;
            Current = new(_levels.Key, below.Key1, below.Key2, below.Key3, below.Value);
            return true;
        }

        public readonly void Reset() => throw new NotSupportedException();

        public void Dispose() => _levels.Dispose();
    }
}
