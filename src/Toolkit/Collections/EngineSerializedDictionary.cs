using Engine;

namespace Varnholt.Tools.Collections;

/// <summary>
/// A dictionary that content can write and the engine can copy, as two lists side by side. The lists are only
/// its stored form: the dictionary is what counts while the game runs.
/// </summary>
[Authored]
public class EngineSerializedDictionary<TKey, TValue> : Dictionary<TKey, TValue>, IKeyedTable, IAuthoredHooks where TKey : notnull
{
    [Authored] readonly List<TKey> _keys = [];
    [Authored] readonly List<TValue> _values = [];

    public void SyncListsFromDictionary()
    {
        _keys.Clear();
        _values.Clear();
        foreach (var (key, value) in this)
        {
            _keys.Add(key);
            _values.Add(value);
        }
    }

    /// <summary>Fills the dictionary. When a key is listed twice the later value wins; what has no partner is left out.</summary>
    public void RebuildDictionaryFromLists()
    {
        Clear();
        for (int i = 0; i < _keys.Count && i < _values.Count; i++)
            this[_keys[i]] = _values[i];
    }

    Type IKeyedTable.KeyType => typeof(TKey);

    Type IKeyedTable.ValueType => typeof(TValue);

    void IKeyedTable.Take(IReadOnlyList<object> keys, IReadOnlyList<object?> values)
    {
        _keys.Clear();
        _values.Clear();
        for (int i = 0; i < keys.Count; i++)
        {
            _keys.Add((TKey)keys[i]);
            _values.Add(values[i] is TValue value ? value : default!);
        }
        RebuildDictionaryFromLists();
    }

    void IAuthoredHooks.AfterFill() => RebuildDictionaryFromLists();

    void IAuthoredHooks.BeforeCopy() => SyncListsFromDictionary();
}
