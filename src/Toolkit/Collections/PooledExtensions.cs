namespace Varnholt.Tools.Collections;

/// <summary>Turns what one has at hand into a rented list; the caller disposes it.</summary>
public static class PooledExtensions
{
    public static PooledList<T> ToPooledList<T>(this IEnumerable<T> source) => PooledList<T>.RentAndClone(source);

    public static PooledList<T> ToPooledList<T>(this IEnumerable<T> source, int suggestCapacity) =>
        PooledList<T>.RentAndClone(source, suggestCapacity);

    public static PooledList<T> ToPooledList<T>(this T[] source) => PooledList<T>.RentAndClone(source.AsSpan());

    public static PooledList<T> ToPooledList<T>(this Span<T> source) => PooledList<T>.RentAndClone(source);

    public static PooledList<T> ToPooledList<T>(this ReadOnlySpan<T> source) => PooledList<T>.RentAndClone(source);

    public static PooledList<T> ToPooledList<T>(this Memory<T> source) => PooledList<T>.RentAndClone(source.Span);

    public static PooledList<T> ToPooledList<T>(this ReadOnlyMemory<T> source) => PooledList<T>.RentAndClone(source.Span);
}
