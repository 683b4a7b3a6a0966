namespace Varnholt.Tools;

/// <summary>Offers for whole numbers what the platform has for fractions. Zero has a positive sign; products wrap.</summary>
public static class Mathi
{
    public static int Abs(int value) => value < 0 ? unchecked(-value) : value;

    public static long Abs(long value) => value < 0 ? unchecked(-value) : value;

    public static int Clamp(int value, int min, int max) => Math.Clamp(value, min, max);

    public static long Clamp(long value, long min, long max) => Math.Clamp(value, min, max);

    /// <summary>Blends two numbers and rounds; the phase is cut to 0..1.</summary>
    public static int Lerp(int a, int b, float t) => (int)MathF.Round(a + unchecked(b - a) * Math.Clamp(t, 0, 1));

    public static long Lerp(long a, long b, float t) => (long)Math.Round(a + unchecked(b - a) * (double)Math.Clamp(t, 0, 1));

    public static int Max(int a, int b) => a > b ? a : b;

    public static long Max(long a, long b) => a > b ? a : b;

    public static int Min(int a, int b) => a < b ? a : b;

    public static long Min(long a, long b) => a < b ? a : b;

    /// <summary>The greatest value; 0 when there are none.</summary>
    public static int Max(params ReadOnlySpan<int> values) => Best(values, sign: 1);

    /// <summary>The greatest value; 0 when there are none.</summary>
    public static long Max(params ReadOnlySpan<long> values) => Best(values, sign: 1);

    /// <summary>The smallest value; 0 when there are none.</summary>
    public static int Min(params ReadOnlySpan<int> values) => Best(values, sign: -1);

    /// <summary>The smallest value; 0 when there are none.</summary>
    public static long Min(params ReadOnlySpan<long> values) => Best(values, sign: -1);

    public static int Pow(int value, int x) => MathTools.IntPow(value, x);

    public static long Pow(long value, long x) => MathTools.IntPow(value, x);

    public static int Sign(int a) => a < 0 ? -1 : 1;

    public static long Sign(long a) => a < 0 ? -1 : 1;

    public static int Sqr(int value) => unchecked(value * value);

    public static long Sqr(long value) => unchecked(value * value);

    static T Best<T>(ReadOnlySpan<T> values, int sign) where T : struct, IComparable<T>
    {
        if (values.IsEmpty)
            return default;
        var best = values[0];
        foreach (var value in values)
        {
            if (value.CompareTo(best) * sign > 0)
                best = value;
        }
        return best;
    }
}
