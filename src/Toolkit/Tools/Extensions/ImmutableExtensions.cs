using System.Diagnostics.CodeAnalysis;

namespace Varnholt.Tools.ArrayExtensions;

/// <summary>
/// Operations on arrays that never change the array they are given: the result is a new one, or the same when nothing is different. Null
/// counts as an empty array, and the result is never null.
/// </summary>
/// <remarks>
/// Operations marked "two passes" share buffers with each other. They work on the main thread only, and the function that is given to one
/// of them must not call another.
/// </remarks>
public static class ImmutableExtensions
{
    public static bool IsEmpty<T>([NotNullWhen(false)] this T[]? array) => array == null || array.Length == 0;

    public static bool IsNonEmpty<T>([NotNullWhen(true)] this T[]? array) => !array.IsEmpty();

    public static int GetLength<T>(this T[]? array) => array?.Length ?? 0;

    public static bool IsValidIndex<T>([NotNullWhen(true)] this T[]? array, int index) => (uint)index < (uint)array.GetLength();

    public static T[] Add<T>(this T[]? lhs, T rhs)
    {
        int length = lhs.GetLength();
        var result = new T[length + 1];
        lhs?.CopyTo(result, 0);
        result[length] = rhs;
        return result;
    }

    /// <summary>Joins both arrays; when one side is empty, the result is the other itself.</summary>
    public static T[] Add<T>(this T[]? lhs, T[]? rhs)
    {
        if (rhs.IsEmpty())
            return lhs ?? NewEmpty<T>();
        if (lhs.IsEmpty())
            return rhs;
        var result = new T[lhs.Length + rhs.Length];
        lhs.CopyTo(result, 0);
        rhs.CopyTo(result, lhs.Length);
        return result;
    }

    public static T[] CloneFast<T>(this T[]? array) => Slice(array, 0, array.GetLength());

    public static bool Contains<T>(this T[]? array, T value) => array.FindFirst(value) >= 0;

    public static TResult[] Convert<T, TResult>(this T[]? array, Func<T, TResult> convertor)
    {
        var result = new TResult[array.GetLength()];
        for (int i = 0; i < result.Length; i++)
            result[i] = convertor(array![i]);
        return result;
    }

    /// <summary>Converts the elements that match. Two passes: all are tested before the first is converted.</summary>
    public static TResult[] Convert<T, TResult>(this T[]? array, Func<T, bool> predicate, Func<T, TResult> convertor)
    {
        var result = new TResult[array.CountInternal(predicate)];
        for (int i = 0, next = 0; next < result.Length; i++)
        {
            if (Tools.PreCache[i])
                result[next++] = convertor(array![i]);
        }
        return result;
    }

    public static int Count<T>(this T[]? array, Func<T, bool> predicate)
    {
        int count = 0;
        for (int i = 0; i < array.GetLength(); i++)
        {
            if (predicate(array![i]))
                count++;
        }
        return count;
    }

    public static int Count<T>(this T[]? array, Func<T, int, bool> predicate)
    {
        int count = 0;
        for (int i = 0; i < array.GetLength(); i++)
        {
            if (predicate(array![i], i))
                count++;
        }
        return count;
    }

    public static int CountNotNull<T>(this T[]? array, Func<T, bool> predicate) =>
        array.Count(item => item != null && predicate(item));

    /// <summary>The array without its first elements.</summary>
    public static T[] Drop<T>(this T[]? array, int count)
    {
        if (count < 1)
            return array ?? NewEmpty<T>();
        int length = array.GetLength();
        return count >= length ? NewEmpty<T>() : Slice(array, count, length - count);
    }

    /// <summary>The array without its last elements.</summary>
    public static T[] DropRight<T>(this T[]? array, int count)
    {
        if (count < 1)
            return array ?? NewEmpty<T>();
        int length = array.GetLength();
        return count >= length ? NewEmpty<T>() : Slice(array, 0, length - count);
    }

    public static bool Exists<T>(this T[]? array, Func<T, bool> predicate) => array.FindIndex(predicate) >= 0;

    public static T[] Filter<T>(this T[]? array, Func<T, bool> predicate) =>
        array.IsEmpty() ? NewEmpty<T>() : Array.FindAll(array, item => predicate(item));

    /// <summary>The elements that match. Two passes.</summary>
    public static T[] Filter<T>(this T[]? array, Func<T, int, bool> predicate) =>
        TakeFlagged(array, array.CountInternal(predicate), flag: true);

    public static T[] FindAll<T>(this T[]? array, Func<T, bool> predicate) => array.Filter(predicate);

    public static T[] FilterNotNull<T>(this T[]? array, Func<T, bool> predicate) =>
        array.Filter(item => item != null && predicate(item));

    public static T? Find<T>(this T[]? array, Func<T, bool> predicate)
    {
        int index = array.FindIndex(predicate);
        return index < 0 ? default : array![index];
    }

    public static int FindIndex<T>(this T[]? array, Func<T, bool> predicate)
    {
        for (int i = 0; i < array.GetLength(); i++)
        {
            if (predicate(array![i]))
                return i;
        }
        return -1;
    }

    public static int FindFirst<T>(this T[]? array, T value) => array == null ? -1 : Array.IndexOf(array, value);

    public static int FindLast<T>(this T[]? array, T value) => array == null ? -1 : Array.LastIndexOf(array, value);

    public static bool ForAll<T>(this T[]? array, Func<T, bool> predicate) => !array.Exists(item => !predicate(item));

    public static void ForEach<T>(this T[]? array, Action<T> action)
    {
        for (int i = 0; i < array.GetLength(); i++)
            action(array![i]);
    }

    public static void ForEach<T>(this T[]? array, Action<T, int> action)
    {
        for (int i = 0; i < array.GetLength(); i++)
            action(array![i], i);
    }

    public static void ForEachNotNull<T>(this T[]? array, Action<T> action)
    {
        for (int i = 0; i < array.GetLength(); i++)
        {
            if (array![i] != null)
                action(array[i]);
        }
    }

    public static T? GetByClampedIndex<T>(this T[]? array, int index) =>
        array.IsEmpty() ? default : array[Math.Clamp(index, 0, array.Length - 1)];

    public static T? GetRandomElement<T>(this T[]? array) =>
        array.IsEmpty() ? default : array[Engine.Random.Range(0, array.Length)];

    /// <summary>The array with a value put before the index; an index outside the array means its nearer end.</summary>
    public static T[] Insert<T>(this T[]? lhs, int index, T value)
    {
        int length = lhs.GetLength();
        int place = Math.Clamp(index, 0, length);
        var result = new T[length + 1];
        result[place] = value;
        if (lhs != null)
        {
            Array.Copy(lhs, 0, result, 0, place);
            Array.Copy(lhs, place, result, place + 1, length - place);
        }
        return result;
    }

    public static T[] MapImut<T>(this T[]? array, Func<T, T> mutator) => array.Convert(mutator);

    /// <summary>Swaps the element with the one before it, in the given array itself.</summary>
    public static T[] MoveUp<T>(this T[]? array, int index)
    {
        if (array.IsEmpty())
            return array ?? NewEmpty<T>();
        if (index > 0)
            array.Swap(index - 1, index);
        return array;
    }

    /// <summary>Swaps the element with the one after it, in the given array itself.</summary>
    public static T[] MoveDown<T>(this T[]? array, int index)
    {
        if (array.IsEmpty())
            return array ?? NewEmpty<T>();
        if (index < array.Length - 1)
            array.Swap(index, index + 1);
        return array;
    }

    /// <summary>The array without this very object, however often it occurs.</summary>
    public static T[] RemoveAll<T>(this T[]? array, T? value) where T : class =>
        array.IsEmpty() ? array ?? NewEmpty<T>() : Array.FindAll(array, item => !ReferenceEquals(item, value));

    /// <summary>The array without all elements equal to the value.</summary>
    public static T[] RemoveAllS<T>(this T[]? array, T value) where T : IEquatable<T> =>
        array.IsEmpty() ? array ?? NewEmpty<T>() : Array.FindAll(array, item => !item.Equals(value));

    /// <summary>The array without the element at the index; the array itself when there is none.</summary>
    public static T[] RemoveAt<T>(this T[]? array, int index)
    {
        if (!array.IsValidIndex(index))
            return array ?? NewEmpty<T>();
        var result = new T[array.Length - 1];
        Array.Copy(array, 0, result, 0, index);
        Array.Copy(array, index + 1, result, index, result.Length - index);
        return result;
    }

    /// <summary>The array cut or filled up with default values; the array itself when it has that size.</summary>
    public static T[] Resize<T>(this T[]? array, int newSize)
    {
        if (newSize < 1)
            return NewEmpty<T>();
        if (newSize == array.GetLength())
            return array!;
        var result = new T[newSize];
        if (array != null)
            Array.Copy(array, result, Math.Min(newSize, array.Length));
        return result;
    }

    /// <summary>A matching element by chance. Two passes.</summary>
    public static T? SelectRandom<T>(this T[]? array, Func<T, bool> predicate)
    {
        int index = array.SelectRandomIndex(predicate);
        return index < 0 ? default : array![index];
    }

    /// <summary>The index of one of the matching elements by chance, or -1. Two passes.</summary>
    public static int SelectRandomIndex<T>(this T[]? array, Func<T, bool> predicate)
    {
        int count = array.CountInternal(predicate);
        if (count < 1)
            return -1;

        if (Tools.PreCacheInt.Length < count)
        {
            Prod.Print(AlertLevel.Warning, "Debug", "ArrayExtension: PreCacheInt depleted, re-allocate!");
            Tools.PreCacheInt = Tools.PreCacheInt.Resize(array!.Length);
        }
        for (int i = 0, next = 0; next < count; i++)
        {
            if (Tools.PreCache[i])
                Tools.PreCacheInt[next++] = i;
        }
        return Tools.PreCacheInt[Engine.Random.Range(0, count)];
    }

    /// <summary>The matching elements, then all others. Two passes.</summary>
    public static T[][] Split<T>(this T[]? array, Func<T, bool> predicate)
    {
        int count = array.CountInternal(predicate);
        return [TakeFlagged(array, count, flag: true), TakeFlagged(array, array.GetLength() - count, flag: false)];
    }

    /// <summary>Makes the first array as long as the second.</summary>
    public static T[] SyncLength<T, TOther>(this T[]? src, TOther[]? dest)
    {
        int length = dest.GetLength();
        return src.GetLength() == length ? src ?? NewEmpty<T>() : src.Resize(length);
    }

    /// <summary>Flags in <see cref="Tools.PreCache"/> which elements match, and counts them.</summary>
    internal static int CountInternal<T>(this T[]? array, Func<T, bool> predicate)
    {
        var flags = FlagsFor(array);
        int count = 0;
        for (int i = 0; i < array.GetLength(); i++)
        {
            flags[i] = predicate(array![i]);
            if (flags[i])
                count++;
        }
        return count;
    }

    internal static int CountInternal<T>(this T[]? array, Func<T, int, bool> predicate)
    {
        var flags = FlagsFor(array);
        int count = 0;
        for (int i = 0; i < array.GetLength(); i++)
        {
            flags[i] = predicate(array![i], i);
            if (flags[i])
                count++;
        }
        return count;
    }

    static bool[] FlagsFor<T>(T[]? array)
    {
        if (Tools.PreCache.Length < array.GetLength())
        {
            Prod.Print(AlertLevel.Warning, "Debug", "ArrayExtension: PreCache depleted, re-allocate!");
            Tools.PreCache = Tools.PreCache.Resize(array.GetLength());
        }
        return Tools.PreCache;
    }

    static T[] TakeFlagged<T>(T[]? array, int count, bool flag)
    {
        var result = new T[count];
        for (int i = 0, next = 0; next < count; i++)
        {
            if (Tools.PreCache[i] == flag)
                result[next++] = array![i];
        }
        return result;
    }

    static T[] Slice<T>(T[]? array, int start, int length)
    {
        var result = new T[length];
        if (length > 0)
            Array.Copy(array!, start, result, 0, length);
        return result;
    }

    // Callers may tell their empty arrays apart, so none is shared.
    static T[] NewEmpty<T>() => new T[0];
}
