namespace Varnholt.Tools.ArrayExtensions;

/// <summary>Builds arrays whose slots are filled from the start.</summary>
public static class Arrays
{
    public static T[] Construct<T>(int size) where T : new()
    {
        var result = new T[size];
        for (int i = 0; i < size; i++)
            result[i] = new T();
        return result;
    }
}
