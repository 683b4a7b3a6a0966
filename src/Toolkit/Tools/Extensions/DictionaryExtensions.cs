using System.Diagnostics.CodeAnalysis;
using Varnholt.Tools.Collections;

namespace Varnholt.Tools.DictionaryExtensions;

/// <summary>Small operations over dictionaries.</summary>
public static class DictionaryExtensions
{
    /// <summary>The stored value, even a stored null; a missing key gets a new value.</summary>
    public static TValue GetOrCreateDefault<TKey, TValue>(this Dictionary<TKey, TValue> dictionary, TKey key)
        where TKey : notnull where TValue : class, new()
    {
        if (dictionary.TryGetValue(key, out var known))
            return known;
        var value = new TValue();
        dictionary.Add(key, value);
        return value;
    }

    /// <summary>Takes the value out; a missing key gives the default value.</summary>
    public static TValue? Pop<TKey, TValue>(this Dictionary<TKey, TValue> dictionary, TKey key) where TKey : notnull
    {
        dictionary.Remove(key, out var value);
        return value;
    }

    public static void Push<TKey, TValue>(this Dictionary<TKey, TValue> dictionary, TKey key, TValue value)
        where TKey : notnull => dictionary[key] = value;

    public static bool TryGetAndRemove<TKey, TValue>(
        this Dictionary<TKey, TValue> dictionary, TKey key, [MaybeNullWhen(false)] out TValue value)
        where TKey : notnull => dictionary.Remove(key, out value);

    /// <summary>Removes the pairs that match. All are asked about first, so a failing question removes nothing.</summary>
    public static void RemoveAll<TKey, TValue>(this IDictionary<TKey, TValue> dict, Func<TKey, TValue, bool> match) where TKey : notnull
    {
        using var keys = PooledList<TKey>.Rent(dict.Count);
        foreach (var (key, value) in dict)
        {
            if (match(key, value))
                keys.Add(key);
        }
        foreach (var key in keys)
            dict.Remove(key);
    }

    public static Dictionary<TKey, TResult> ConvertValues<TKey, TValue, TResult>(
        this IDictionary<TKey, TValue> dict, Func<TKey, TValue, TResult> converter)
        where TKey : notnull
    {
        var result = new Dictionary<TKey, TResult>();
        foreach (var (key, value) in dict)
            result[key] = converter(key, value);
        return result;
    }

    public static (TKey Key, TValue Value)[] ToTupleArray<TKey, TValue>(this Dictionary<TKey, TValue> dictionary) where TKey : notnull
    {
        var result = new (TKey, TValue)[dictionary.Count];
        int next = 0;
        foreach (var (key, value) in dictionary)
            result[next++] = (key, value);
        return result;
    }

    /// <summary>The pairs that match, in an array of just their number.</summary>
    public static (TKey Key, TValue Value)[] ToTupleArray<TKey, TValue>(
        this Dictionary<TKey, TValue> dictionary, Func<TKey, TValue, bool> match)
        where TKey : notnull
    {
        using var matches = PooledList<(TKey, TValue)>.Rent(dictionary.Count);
        foreach (var (key, value) in dictionary)
        {
            if (match(key, value))
                matches.Add((key, value));
        }
        return matches.Count == 0 ? [] : matches.RAWData.AsSpan(0, matches.Count).ToArray();
    }
}
