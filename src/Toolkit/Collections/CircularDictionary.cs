using System.Diagnostics.CodeAnalysis;

namespace Varnholt.Tools.Collections;

/// <summary>A dictionary that forgets its oldest key when a new one no longer fits.</summary>
public class CircularDictionary<TKey, TValue>(int capacity) where TKey : notnull
{
    readonly Dictionary<TKey, TValue> _dictionary = new(capacity);
    readonly Queue<TKey> _keys = new(capacity);

    public TValue this[TKey key] => _dictionary[key];

    /// <summary>Adds a pair. A key that is present is refused, but in a full dictionary the oldest entry is gone by then.</summary>
    public void Add(TKey key, TValue value)
    {
        if (_dictionary.Count == capacity)
            _dictionary.Remove(_keys.Dequeue());
        _dictionary.Add(key, value);
        _keys.Enqueue(key);
    }

    public bool TryGetValue(TKey key, [MaybeNullWhen(false)] out TValue value) => _dictionary.TryGetValue(key, out value);
}
