using System.Globalization;

namespace Varnholt.Tools;

/// <summary>
/// Arithmetic written behind the number it starts from. Zero has a positive sign, halves are rounded to the even
/// number, and bounds that are the wrong way round are an error for whole numbers only.
/// </summary>
public static class NumericExtensions
{
    public static int Abs(this int value) => Mathi.Abs(value);

    public static int Clamp(this int value, int min, int max) => Math.Clamp(value, min, max);

    public static int ClampMin(this int value, int min) => value < min ? min : value;

    public static int ClampMax(this int value, int max) => value > max ? max : value;

    public static int Pow(this int value, int x) => MathTools.IntPow(value, x);

    public static int Sign(this int value) => Mathi.Sign(value);

    public static int Sqr(this int value) => Mathi.Sqr(value);

    /// <summary>The number of digits; for 0 the smallest number there is.</summary>
    public static int IntDigits(this int value) => ((double)value).IntDigits();

    public static bool IsZero(this int value) => value == 0;

    public static bool IsNonZero(this int value) => value != 0;

    public static long Abs(this long value) => Mathi.Abs(value);

    public static long Clamp(this long value, long min, long max) => Math.Clamp(value, min, max);

    public static long ClampMin(this long value, long min) => value < min ? min : value;

    public static long ClampMax(this long value, long max) => value > max ? max : value;

    public static long Pow(this long value, long x) => MathTools.IntPow(value, x);

    public static long Sign(this long value) => Mathi.Sign(value);

    public static long Sqr(this long value) => Mathi.Sqr(value);

    /// <summary>The number of digits; for 0 the smallest number there is.</summary>
    public static int IntDigits(this long value) => ((double)value).IntDigits();

    public static bool IsZero(this long value) => value == 0;

    public static bool IsNonZero(this long value) => value != 0;

    public static float Abs(this float value) => MathF.Abs(value);

    public static float Acos(this float value) => MathF.Acos(value);

    public static float Asin(this float value) => MathF.Asin(value);

    public static float Atan(this float value) => MathF.Atan(value);

    public static float Cos(this float value) => MathF.Cos(value);

    public static float Sin(this float value) => MathF.Sin(value);

    public static float Tan(this float value) => MathF.Tan(value);

    public static float Sqrt(this float value) => MathF.Sqrt(value);

    public static float Log10(this float value) => MathF.Log10(value);

    public static float Pow(this float value, float x) => MathF.Pow(value, x);

    public static float Log(this float value, float newBase) => (float)Math.Log(value, newBase);

    public static float Ceil(this float value) => MathF.Ceiling(value);

    public static float Floor(this float value) => MathF.Floor(value);

    public static int CeilToInt(this float value) => (int)MathF.Ceiling(value);

    public static int FloorToInt(this float value) => (int)MathF.Floor(value);

    public static long CeilToLong(this float value) => (long)MathF.Ceiling(value);

    public static long FloorToLong(this float value) => (long)MathF.Floor(value);

    public static float Round(this float value) => MathF.Round(value);

    public static float Round(this float value, int digits) => (float)Math.Round((double)value, digits);

    public static int RoundToInt(this float value) => (int)MathF.Round(value);

    public static long RoundToLong(this float value) => (long)MathF.Round(value);

    public static string RoundToString(this float value, int digits) =>
        Math.Round((double)value, digits).ToString(CultureInfo.InvariantCulture);

    /// <summary>The part of the number behind the point, with its sign.</summary>
    public static float Frac(this float value) => value % 1;

    /// <summary>Limits the number. The lower bound goes first when the two are the wrong way round.</summary>
    public static float Clamp(this float value, float min, float max) => value < min ? min : value > max ? max : value;

    public static float ClampMin(this float value, float min) => value < min ? min : value;

    public static float ClampMax(this float value, float max) => value > max ? max : value;

    public static float Clamp01(this float value) => value.Clamp(0, 1);

    public static float Sign(this float value) => value >= 0 ? 1 : -1;

    public static float Sqr(this float value) => value * value;

    public static bool IsFinite(this float value) => float.IsFinite(value);

    public static bool IsNAN(this float value) => float.IsNaN(value);

    public static bool IsZero(this float value) => value.IsZero(float.Epsilon);

    public static bool IsNonZero(this float value) => !value.IsZero();

    public static bool IsZero(this float value, float epsilon) => MathF.Abs(value) <= epsilon;

    public static bool IsNonZero(this float value, float epsilon) => !value.IsZero(epsilon);

    public static bool Approximately(this float num, float value) => num.Approximately(value, float.Epsilon);

    /// <summary>Whether two numbers are equal within a tolerance that grows with them.</summary>
    public static bool Approximately(this float num, float value, float epsilon) =>
        ((double)(MathF.Abs(value) + MathF.Abs(num)) + 1) * epsilon >= MathF.Abs(num - value);

    public static float MoveTowards(this float current, float target, float maxDelta)
    {
        if (MathF.Abs(target - current) <= maxDelta)
            return target;
        return target - current >= 0 ? current + maxDelta : current - maxDelta;
    }

    public static int IntDigits(this float value) => (int)MathF.Floor(MathF.Log10(MathF.Abs(value)) + 1);

    public static double Abs(this double value) => Math.Abs(value);

    public static double Acos(this double value) => Math.Acos(value);

    public static double Asin(this double value) => Math.Asin(value);

    public static double Atan(this double value) => Math.Atan(value);

    public static double Cos(this double value) => Math.Cos(value);

    public static double Sin(this double value) => Math.Sin(value);

    public static double Tan(this double value) => Math.Tan(value);

    public static double Sqrt(this double value) => Math.Sqrt(value);

    public static double Log10(this double value) => Math.Log10(value);

    public static double Pow(this double value, double x) => Math.Pow(value, x);

    public static double Log(this double value, double newBase) => Math.Log(value, newBase);

    public static double Ceil(this double value) => Math.Ceiling(value);

    public static double Floor(this double value) => Math.Floor(value);

    public static int CeilToInt(this double value) => (int)Math.Ceiling(value);

    public static int FloorToInt(this double value) => (int)Math.Floor(value);

    public static long CeilToLong(this double value) => (long)Math.Ceiling(value);

    public static long FloorToLong(this double value) => (long)Math.Floor(value);

    public static double Round(this double value) => Math.Round(value);

    public static double Round(this double value, int digits) => Math.Round(value, digits);

    public static int RoundToInt(this double value) => (int)Math.Round(value);

    public static long RoundToLong(this double value) => (long)Math.Round(value);

    public static string RoundToString(this double value, int digits) =>
        Math.Round(value, digits).ToString(CultureInfo.InvariantCulture);

    /// <summary>The part of the number behind the point, with its sign.</summary>
    public static double Frac(this double value) => value % 1;

    /// <summary>Limits the number. The upper bound goes first when the two are the wrong way round.</summary>
    public static double Clamp(this double value, double min, double max) => value > max ? max : value < min ? min : value;

    public static double ClampMin(this double value, double min) => value < min ? min : value;

    public static double ClampMax(this double value, double max) => value > max ? max : value;

    public static double Clamp01(this double value) => value.Clamp(0, 1);

    public static double Sign(this double value) => value >= 0 ? 1 : -1;

    public static double Sqr(this double value) => value * value;

    public static bool IsFinite(this double value) => double.IsFinite(value);

    public static bool IsNAN(this double value) => double.IsNaN(value);

    public static bool IsZero(this double value) => value.IsZero(double.Epsilon);

    public static bool IsNonZero(this double value) => !value.IsZero();

    public static bool IsZero(this double value, double epsilon) => Math.Abs(value) <= epsilon;

    public static bool IsNonZero(this double value, double epsilon) => !value.IsZero(epsilon);

    public static bool Approximately(this double num, double value) => num.Approximately(value, double.Epsilon);

    /// <summary>Whether two numbers are equal within a tolerance that grows with them.</summary>
    public static bool Approximately(this double num, double value, double epsilon) =>
        Math.Abs(num - value) <= (Math.Abs(value) + Math.Abs(num) + 1) * epsilon;

    public static double MoveTowards(this double current, double target, double maxDelta) =>
        target > current ? Math.Min(current + maxDelta, target) : Math.Max(current - maxDelta, target);

    /// <summary>The number of digits before the point: 0 or less below 1.</summary>
    public static int IntDigits(this double value) => (int)Math.Floor(Math.Log10(Math.Abs(value)) + 1);
}
