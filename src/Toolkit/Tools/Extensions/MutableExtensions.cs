namespace Varnholt.Tools.ArrayExtensions;

/// <summary>Operations that change the given array in place. A missing array counts as an empty one.</summary>
public static class MutableExtensions
{
    public static void MapMut<T>(this T[]? array, Func<T, T> mutator)
    {
        for (int i = 0; i < array.GetLength(); i++)
            array![i] = mutator(array[i]);
    }

    public static bool ReplaceFirst<T>(this T[]? array, T source, T dest) => array.ReplaceFirst(source, dest, out _);

    public static bool ReplaceFirst<T>(this T[]? array, T source, T dest, out int index)
    {
        index = array.FindFirst(source);
        if (index < 0)
            return false;
        array![index] = dest;
        return true;
    }

    public static void Shuffle<T>(this T[]? array)
    {
        for (int i = 0; i < array.GetLength(); i++)
            array!.Swap(i, Engine.Random.Range(i, array!.Length));
    }

    public static void Swap<T>(this T[]? array, int i, int j)
    {
        if (!array.IsEmpty())
            (array[i], array[j]) = (array[j], array[i]);
    }
}
