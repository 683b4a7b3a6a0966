using Engine;
using Varnholt.Tools.Collections;

namespace Varnholt.Tools;

/// <summary>Angles, whole-number arithmetic, intervals, curves and rounding.</summary>
public static partial class MathTools
{
    public const float AnglePackMultiplier = 0.7083333f;
    public const float AngleUnPackMultiplier = 1.4117647f;

    const float DegreesToRadians = 0.017453292f;

    // Half a unit in the seventh digit: what single precision may be off by.
    const double RoundingError = 2.942979335784906e-07;

    /// <summary>The smallest number that is not zero: what is nearly zero by this measure is zero.</summary>
    public const float Epsilon = float.Epsilon;

    /// <summary>Says to which whole number others are rounded.</summary>
    public enum RoundMode
    {
        /// <summary>Rounds to the nearest number; halves to the even one.</summary>
        HalfEven = 0,

        /// <summary>Rounds to the nearest number; halves upwards.</summary>
        HalfPos = 1,

        /// <summary>Rounds to the nearest number; halves downwards.</summary>
        HalfNeg = 2,

        /// <summary>Rounds to the nearest number; halves towards zero.</summary>
        HalfDown = 3,

        /// <summary>Rounds to the nearest number; halves away from zero.</summary>
        HalfUp = 4,

        /// <summary>Rounds downwards.</summary>
        RndNeg = 5,

        /// <summary>Rounds upwards.</summary>
        RndPos = 6,

        /// <summary>Rounds towards zero.</summary>
        RndDown = 7,

        /// <summary>Rounds away from zero.</summary>
        RndUp = 8,
    }

    public static Vector2 RadianToVector2(float radian) => new(MathF.Cos(radian), MathF.Sin(radian));

    public static Vector2 DegreeToVector2(float degree) => RadianToVector2(degree * DegreesToRadians);

    public static bool IsRightSemicircle2D(float degrees) => degrees is >= 270 or <= 90;

    public static bool IsLeftSemicircle2D(float degrees) => degrees is > 90 and < 270;

    public static bool IsZero(float a) => MathF.Abs(a) <= Epsilon;

    public static bool IsZero(float a, float epsilon) => MathF.Abs(a) <= epsilon;

    /// <summary>Packs an angle into a byte, which holds a full turn.</summary>
    public static byte PackAngleToByte(float angle) => unchecked((byte)(int)(angle * AnglePackMultiplier));

    public static float UnpackToAngle(byte angle) => angle * AngleUnPackMultiplier;

    /// <summary>A power that keeps the sign of its base.</summary>
    public static float PowByAbs(float x, float pow) => x >= 0 ? MathF.Pow(x, pow) : -MathF.Pow(-x, pow);

    public static void Swap<T>(ref T a, ref T b) => (a, b) = (b, a);

    /// <summary>Takes an element from each side in turn, then the rest of the longer one.</summary>
    public static float[] ABMergeArrays(float[] lhs, float[] rhs)
    {
        var merged = new float[lhs.Length + rhs.Length];
        int next = 0;
        for (int i = 0; i < lhs.Length || i < rhs.Length; i++)
        {
            if (i < lhs.Length)
                merged[next++] = lhs[i];
            if (i < rhs.Length)
                merged[next++] = rhs[i];
        }
        return merged;
    }

    /// <summary>Cuts a length into parts by chance, none shorter than the least length as far as that is possible.</summary>
    public static float[] RandomSplitInterval(float length, int count, float minLength)
    {
        var parts = RandomSplitInterval01(count, minLength / length);
        for (int i = 0; i < parts.Length; i++)
            parts[i] *= length;
        return parts;
    }

    /// <summary>Cuts the length 1 into parts by chance, none shorter than the least length as far as that is possible.</summary>
    public static float[] RandomSplitInterval01(int count, float minLength)
    {
        if (count == 1)
            return [1];
        if (count * minLength > 1.001f)
            minLength = 1f / count;
        float tolerance = minLength * 0.01f;

        using var cuts = PooledList<float>.Rent(count);
        for (int i = 0; i < count - 1; i++)
            cuts.Add(Engine.Random.Value);
        cuts.Sort();
        cuts.Add(1);

        var parts = new float[count];
        for (int i = 0; i < count; i++)
            parts[i] = cuts[i] - (i == 0 ? 0 : cuts[i - 1]);
        for (int i = 0; i < count; i++)
        {
            if (parts[i] >= minLength - tolerance)
                continue;
            TakeFromOthers(parts, minLength - parts[i], minLength, tolerance);
            parts[i] = minLength;
        }
        return parts;
    }

    public static int GreatestCommonDivisor(int a, int b)
    {
        while (b != 0)
            (a, b) = (b, a % b);
        return a;
    }

    public static (int, int) GetReducedFraction(int a, int b)
    {
        int divisor = GreatestCommonDivisor(a, b);
        return divisor == 0 ? (0, 0) : (a / divisor, b / divisor);
    }

    /// <summary>A whole power of a number. Products wrap; a negative power is read as the number with the same bits.</summary>
    public static int IntPow(int x, int pow) => unchecked((int)IntPow(x, (long)(uint)pow));

    /// <summary>A whole power of a number. Products wrap; a negative power is read as the number with the same bits.</summary>
    public static long IntPow(long x, long pow)
    {
        long result = 1;
        for (ulong left = (ulong)pow; left != 0; left >>= 1)
        {
            if ((left & 1) != 0)
                result = unchecked(result * x);
            x = unchecked(x * x);
        }
        return result;
    }

    /// <summary>The area under a function, by trapezoids.</summary>
    public static float Integrate(Func<float, float> func, float from, float to, int steps)
    {
        float step = (to - from) * (1f / steps);
        float sum = (func(from) + func(to)) * 0.5f;
        for (int i = 1; i < steps; i++)
            sum += func(from + step * i);
        return step * sum;
    }

    /// <summary>A curve from 0 to 1 that has risen at each moment by the share of the area under the source so far.</summary>
    public static AnimationCurve RefineCurve(AnimationCurve sourceCurve, int refinePoints)
    {
        float length = sourceCurve.LastTime;
        float area = Integrate(sourceCurve.Evaluate, 0, length, refinePoints);
        float step = length / (refinePoints - 1);

        // The source is how fast the new curve rises.
        float slope = length / area;
        float previous = sourceCurve.Evaluate(0);
        var refined = new AnimationCurve(new Keyframe(0, 0, previous * slope, previous * slope));
        double sum = 0;
        float time;
        int point = 1;
        do
        {
            time = step * point++;
            float current = sourceCurve.Evaluate(time);
            sum += Math.Round((previous + current) * (step * 0.5f) * (1 / area), 5, MidpointRounding.AwayFromZero);
            refined.AddKey(new Keyframe(time * (1 / length), (float)sum, current * slope, current * slope));
            previous = current;
        }
        while (time < length - 1.5f * step);
        float end = sourceCurve.Evaluate(length) * slope;
        refined.AddKey(new Keyframe(1, 1, end, end));
        return refined;
    }

    public static float Round(float value, RoundMode mode = RoundMode.HalfEven) => Round(value, RoundingError, mode);

    /// <param name="error">How far a number may lie from a half or a whole one and still count as it.</param>
    public static float Round(float value, double error, RoundMode mode = RoundMode.HalfEven)
    {
        if (float.IsNaN(value))
            return value;

        double e = Math.Abs(error);
        double v = value;
        double magnitude = Math.Abs(v);
        return (float)(mode switch
        {
            RoundMode.HalfEven => WithSign(HalfToEven(magnitude, e)),
            RoundMode.HalfDown => WithSign(Nearest(magnitude - e)),
            RoundMode.HalfUp => WithSign(Nearest(magnitude + e)),
            RoundMode.RndDown => WithSign(Nearest(magnitude - 0.5 + e)),
            RoundMode.RndUp => WithSign(Nearest(magnitude + 0.5 - e)),
            RoundMode.HalfPos => Nearest(v + e),
            RoundMode.HalfNeg => Nearest(v - e),
            RoundMode.RndNeg => Nearest(v - 0.5 + e),
            RoundMode.RndPos => Nearest(v + 0.5 - e),
            _ => Nearest(v),
        });

        double WithSign(double rounded) => v < 0 ? -rounded : rounded;
    }

    static double HalfToEven(double magnitude, double error)
    {
        double lower = Nearest(magnitude - error);
        return lower % 2 == 0 || double.IsInfinity(lower) ? lower : Nearest(magnitude + error);
    }

    static double Nearest(double value) => Math.Round(value, MidpointRounding.AwayFromZero);

    /// <summary>Shortens other parts by chance, and after too many misses one after the other.</summary>
    static void TakeFromOthers(float[] parts, float value, float minLength, float tolerance)
    {
        int misses = 0;
        while (value > 0 && misses < parts.Length)
        {
            int picked = Engine.Random.Range(0, parts.Length - 1);
            if (parts[picked] <= minLength + tolerance)
                misses++;
            else
                Shorten(picked);
        }
        for (int i = 0; i < parts.Length && value > 0; i++)
        {
            if (parts[i] > minLength + tolerance)
                Shorten(i);
        }

        void Shorten(int index)
        {
            float taken = MathF.Min(value, parts[index] - minLength);
            parts[index] -= taken;
            value -= taken;
        }
    }
}
