using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Text;
using Varnholt.Tools.Collections;

namespace Varnholt.Tools.CollectionExtensions;

/// <summary>
/// Small operations over collections. Do not import them beside the class library's query operations:
/// several share a name, but these answer an empty collection with a default value instead of an error.
/// </summary>
public static class CollectionExtensions
{
    public static T AddAndReturn<T>(this ICollection<T> collection, T item)
    {
        collection.Add(item);
        return item;
    }

    /// <summary>Appends elements in their order. A list that reacts to additions sees one for each element.</summary>
    public static void AddRange<T>(this IList<T> list, IEnumerable<T> collection)
    {
        if (list is List<T> growable)
        {
            growable.AddRange(collection);
        }
        else if (collection is IList<T> indexed)
        {
            int count = indexed.Count;
            for (int i = 0; i < count; i++)
                list.Add(indexed[i]);
        }
        else
        {
            foreach (var item in collection)
                list.Add(item);
        }
    }

    public static void AddRange<T>(this HashSet<T> hash, IEnumerable<T> range)
    {
        foreach (var item in range)
            hash.Add(item);
    }

    public static void AddFromEnumOfSameType<T>(this List<T> self) where T : struct, Enum =>
        self.AddRange(EnumExtensions.EnumTools<T>.Values);

    /// <summary>Adds the value unless the list holds it already.</summary>
    public static bool TryAdd<T>(this IList<T> list, T value)
    {
        if (list.Contains(value))
            return false;
        list.Add(value);
        return true;
    }

    /// <summary>Takes the last element out; an empty list gives the default value.</summary>
    public static T? PopLast<T>(this IList<T> list)
    {
        if (list.Count == 0)
            return default;
        int last = list.Count - 1;
        var item = list[last];
        list.RemoveAt(last);
        return item;
    }

    /// <summary>Empties the list from its end, so that a list that reacts to removals sees every one.</summary>
    public static void ClearByCallingRemoveAt<T>(this IList<T> collection)
    {
        for (int i = collection.Count - 1; i >= 0; i--)
            collection.RemoveAt(i);
    }

    public static bool Contains<T>(this IEnumerable<T> self, T itemToFind)
    {
        foreach (var item in self)
        {
            if (item!.Equals(itemToFind))
                return true;
        }
        return false;
    }

    /// <summary>Whether one of the table's keys reads as the given text.</summary>
    public static bool Contains(this Hashtable self, string key)
    {
        foreach (DictionaryEntry entry in self)
        {
            if (entry.Key.ToString() == key)
                return true;
        }
        return false;
    }

    public static int CountOf<T>(this IEnumerable<T> self, T itemToFind)
    {
        int count = 0;
        foreach (var item in self)
        {
            if (itemToFind!.Equals(item))
                count++;
        }
        return count;
    }

    public static bool HasAny<T>(this ICollection<T> collection, Func<T, bool> func)
    {
        if (func == null)
            throw new ArgumentException("Func for HasAny is empty");
        foreach (var item in collection)
        {
            if (func(item))
                return true;
        }
        return false;
    }

    public static bool IsOneOf<T>(this T valueToFind, params ReadOnlySpan<T> valuesToCheck)
    {
        foreach (var value in valuesToCheck)
        {
            if (value!.Equals(valueToFind))
                return true;
        }
        return false;
    }

    public static bool IsNoneOf<T>(this T valueToFind, params ReadOnlySpan<T> valuesToCheck) =>
        !valueToFind.IsOneOf(valuesToCheck);

    public static bool IsNullOrEmpty<T>([NotNullWhen(false)] this T[]? array) => array == null || array.Length < 1;

    public static bool IsNullOrEmpty([NotNullWhen(false)] this ICollection? collection) =>
        collection == null || collection.Count < 1;

    public static bool IsValidIndex<T>([NotNullWhen(true)] this IReadOnlyList<T>? list, int index) =>
        list != null && (uint)index < (uint)list.Count;

    public static T? First<T>(this IReadOnlyList<T> list) => list.Count < 1 ? default : list[0];

    public static T? Last<T>(this IReadOnlyList<T> list) => list.Count < 1 ? default : list[list.Count - 1];

    public static T? GetRandomElement<T>(this List<T> self) =>
        self.Count < 1 ? default : self[Engine.Random.Range(0, self.Count)];

    /// <summary>
    /// Copies up to that many elements: a range that reaches past the end is cut, not refused.
    /// A growable list has an operation of this name that refuses it, so call this one by its class.
    /// </summary>
    public static List<T> GetRange<T>(this IReadOnlyList<T> list, int index, int count)
    {
        int available = Math.Min(count, Math.Max(0, list.Count - index));
        var range = new List<T>(available);
        for (int i = 0; i < available; i++)
            range.Add(list[index + i]);
        return range;
    }

    /// <summary>Wraps an index around: anything below 0 is the last index, anything past the end the first.</summary>
    public static int GetLoopedIndex<T>(this IReadOnlyList<T> list, int indexForLoop)
    {
        if (indexForLoop < 0)
            return list.Count - 1;
        return indexForLoop < list.Count ? indexForLoop : 0;
    }

    /// <summary>Limits an index to the places where one can insert: from 0 to the count, both included.</summary>
    public static int GetClampedIndex<T>(this IReadOnlyList<T> list, int indexForClamp) =>
        Math.Clamp(indexForClamp, 0, list.Count);

    public static List<TResult> Convert<T, TResult>(this IEnumerable<T> collection, Func<T, TResult> provider)
    {
        if (provider == null)
            throw new ArgumentException("Provider for Map is empty");
        var result = new List<TResult>(System.Linq.Enumerable.Count(collection));
        foreach (var item in collection)
            result.Add(provider(item));
        return result;
    }

    public static TResult[] ConvertToArray<T, TResult>(this IEnumerable<T> collection, Func<T, TResult> provider)
    {
        if (provider == null)
            throw new ArgumentException("Provider for Map is empty");
        var result = new TResult[System.Linq.Enumerable.Count(collection)];
        int next = 0;
        foreach (var item in collection)
            result[next++] = provider(item);
        return result;
    }

    /// <summary>Folds the collection; the function gets the element first, the result so far second.</summary>
    public static TResult Reduce<T, TResult>(this ICollection<T> collection, TResult initialValue, Func<T, TResult, TResult> func)
    {
        if (func == null)
            throw new ArgumentException("Func for Reduce is empty");
        var result = initialValue;
        foreach (var item in collection)
            result = func(item, result);
        return result;
    }

    public static string GenerateSeparatedString<T>(this List<T> self, string separator)
    {
        var text = new StringBuilder();
        for (int i = 0; i < self.Count; i++)
        {
            if (i > 0)
                text.Append(separator);
            text.Append(self[i]);
        }
        return text.ToString();
    }

    /// <summary>The element with the greatest key, the earliest of equals; an empty sequence is an error.</summary>
    public static TSource MaxBy<TSource, TKey>(
        this IEnumerable<TSource> collection, Func<TSource, TKey> selector, IComparer<TKey>? comparer = null) =>
        Best(collection, selector, comparer, sign: 1);

    /// <summary>The element with the smallest key, the earliest of equals; an empty sequence is an error.</summary>
    public static TSource MinBy<TSource, TKey>(
        this IEnumerable<TSource> collection, Func<TSource, TKey> selector, IComparer<TKey>? comparer = null) =>
        Best(collection, selector, comparer, sign: -1);

    /// <summary>The element with the greatest key, or the default value in place of any error.</summary>
    public static TSource? MaxByOrDefault<TSource, TKey>(
        this IEnumerable<TSource> collection, Func<TSource, TKey> selector, IComparer<TKey>? comparer = null) =>
        BestOrDefault(collection, selector, comparer, sign: 1);

    /// <summary>The element with the smallest key, or the default value in place of any error.</summary>
    public static TSource? MinByOrDefault<TSource, TKey>(
        this IEnumerable<TSource> collection, Func<TSource, TKey> selector, IComparer<TKey>? comparer = null) =>
        BestOrDefault(collection, selector, comparer, sign: -1);

    public static void Shuffle<T>(this List<T> self)
    {
        for (int i = 0; i < self.Count; i++)
        {
            int j = Engine.Random.Range(i, self.Count);
            (self[i], self[j]) = (self[j], self[i]);
        }
    }

    /// <summary>Makes a shuffled copy.</summary>
    public static List<T> GetShuffled<T>(this List<T> self)
    {
        var keys = new (float Key, int Position)[self.Count];
        for (int i = 0; i < keys.Length; i++)
            keys[i] = (Engine.Random.Range(0f, 1f), i);
        Array.Sort(keys);

        var shuffled = new List<T>(keys.Length);
        foreach (var (_, position) in keys)
            shuffled.Add(self[position]);
        return shuffled;
    }

    /// <summary>
    /// Brings that many elements to the front, drawn one after the other with a chance in proportion
    /// to their weight. The rest changes places only where an element was taken from.
    /// </summary>
    public static void ShuffleWeighted<T>(
        this List<T> self, int elementsToPopUp, Func<T, float> weightSelector, System.Random? random = null)
    {
        int count = self.Count;
        if (count < 2)
            return;

        random ??= RandomTools.Random;
        using var items = PooledList<T>.Rent(count);
        using var indices = PooledList<int>.Rent(count);
        using var weights = PooledList<float>.Rent(count);
        items.Count = indices.Count = weights.Count = count;

        float remaining = 0;
        for (int i = 0; i < count; i++)
        {
            weights[i] = weightSelector(self[i]);
            items[i] = self[i];
            indices[i] = i;
            remaining += weights[i];
        }

        int picks = Math.Min(elementsToPopUp, count);
        for (int k = 0; k < picks; k++)
        {
            int picked = PickByWeight(indices, weights, k, remaining * (float)random.NextDouble());
            if (picked < 0)
                break;
            (indices[k], indices[picked]) = (indices[picked], indices[k]);
            remaining -= weights[indices[k]];
        }

        for (int i = 0; i < count; i++)
            self[i] = items[indices[i]];
    }

    static int PickByWeight(PooledList<int> indices, PooledList<float> weights, int from, float target)
    {
        float sum = 0;
        for (int j = from; j < indices.Count; j++)
        {
            sum += weights[indices[j]];
            if (sum >= target)
                return j;
        }
        return -1;
    }

    static TSource Best<TSource, TKey>(IEnumerable<TSource> collection, Func<TSource, TKey> selector, IComparer<TKey>? comparer, int sign)
    {
        ArgumentNullException.ThrowIfNull(collection);
        ArgumentNullException.ThrowIfNull(selector);
        comparer ??= Comparer<TKey>.Default;

        using var items = collection.GetEnumerator();
        if (!items.MoveNext())
            throw new InvalidOperationException("Sequence contains no elements");

        var best = items.Current;
        var bestKey = selector(best);
        while (items.MoveNext())
        {
            var key = selector(items.Current);
            if (Math.Sign(comparer.Compare(key, bestKey)) == sign)
                (best, bestKey) = (items.Current, key);
        }
        return best;
    }

    static TSource? BestOrDefault<TSource, TKey>(
        IEnumerable<TSource> collection, Func<TSource, TKey> selector, IComparer<TKey>? comparer, int sign)
    {
        try
        {
            return Best(collection, selector, comparer, sign);
        }
        catch (Exception)
        {
            return default;
        }
    }
}
