/*
 * Pure functions over floats that keep no state, so call order does not matter. The easing curves
 * share the shape of EasingFunction, and GetEasing turns an EaseType into one of them; Ease runs
 * that curve from 0 to 1. The in-out curves double the value to w and switch formula halfway,
 * where both formulas give the midpoint. Beside the curves stand helpers that clamp or flip a
 * phase, test it for its end, or cut it into equal parts, either by index or by enumeration value.
 * The private helpers at the end carry the shared powers, the clamping and the elastic sine.
 */
using Varnholt.Tools.EnumExtensions;

namespace Varnholt.Tools;

/// <summary>An easing curve between two values; the value runs from 0 to 1.</summary>
public delegate float EasingFunction(float start, float end, float value);

/// <summary>
/// Works with phases: numbers that run from 0 to 1 in the course of an animation or a timed process.
/// The curves do not clamp what they are given unless they say so.
/// </summary>
public static class Phase
{
    const float Pi = MathF.PI;
    const float HalfPi = 1.5707964f;
    const float ElasticPeriod = 0.3f;
    const float BackOvershoot = 1.70158f;
    /// <summary>
    /// The in-out curve applies the overshoot to half the distance. The larger factor makes up for
    /// that: the dip is about 20 percent of a half, so about 10 percent of the whole, as in
    /// EaseInBack.
    /// </summary>
    const float BackInOutOvershoot = BackOvershoot * 1.525f;

    /// <summary>
    /// With start 0 and end 1, SmoothStep's value range matches that of the other curves, so any
    /// type can be called the same way here.
    /// </summary>
    public static float Ease(float value, EaseType type) => GetEasing(type)(0, 1, value);

    /// <summary>
    /// A type without an arm of its own gets SmoothStep instead of an exception. Punch has two
    /// overloads; the delegate's three parameters pick the one with start and end.
    /// </summary>
    public static EasingFunction GetEasing(EaseType type) => type switch
    {
        EaseType.CLerp => CLerp,
        EaseType.Lerp => Lerp,
        EaseType.Berp => Berp,
        EaseType.Punch => Punch,
        EaseType.EaseInQuad => EaseInQuad,
        EaseType.EaseOutQuad => EaseOutQuad,
        EaseType.EaseInOutQuad => EaseInOutQuad,
        EaseType.EaseInCubic => EaseInCubic,
        EaseType.EaseOutCubic => EaseOutCubic,
        EaseType.EaseInOutCubic => EaseInOutCubic,
        EaseType.EaseInQuart => EaseInQuart,
        EaseType.EaseOutQuart => EaseOutQuart,
        EaseType.EaseInOutQuart => EaseInOutQuart,
        EaseType.EaseInQuint => EaseInQuint,
        EaseType.EaseOutQuint => EaseOutQuint,
        EaseType.EaseInOutQuint => EaseInOutQuint,
        EaseType.EaseInSine => EaseInSine,
        EaseType.EaseOutSine => EaseOutSine,
        EaseType.EaseInOutSine => EaseInOutSine,
        EaseType.EaseInExpo => EaseInExpo,
        EaseType.EaseOutExpo => EaseOutExpo,
        EaseType.EaseInOutExpo => EaseInOutExpo,
        EaseType.EaseInCirc => EaseInCirc,
        EaseType.EaseOutCirc => EaseOutCirc,
        EaseType.EaseInOutCirc => EaseInOutCirc,
        EaseType.EaseInBounce => EaseInBounce,
        EaseType.EaseOutBounce => EaseOutBounce,
        EaseType.EaseInOutBounce => EaseInOutBounce,
        EaseType.EaseInBack => EaseInBack,
        EaseType.EaseOutBack => EaseOutBack,
        EaseType.EaseInOutBack => EaseInOutBack,
        EaseType.EaseInElastic => EaseInElastic,
        EaseType.EaseOutElastic => EaseOutElastic,
        EaseType.EaseInOutElastic => EaseInOutElastic,
        _ => SmoothStep,
    };

    /// <summary>
    /// Clamps first, then flips: 0.3 backward gives 0.7, and 1.2 backward gives 0. A backward phase
    /// therefore ends at exactly 0, which is what IsFinished looks for.
    /// </summary>
    public static float Clamp(float phase, bool forward) => forward ? Clamp01(phase) : 1 - Clamp01(phase);

    public static float Clamp(double phase, bool forward) => Clamp((float)Math.Clamp(phase, 0, 1), forward);

    /// <summary>
    /// Compares exactly, so pass a phase that has been through Clamp. An unclamped 1.02 does not
    /// count as finished.
    /// </summary>
    public static bool IsFinished(float phase, bool forward) => phase == (forward ? 1 : 0);

    /// <summary>How far the phase is between two moments of it.</summary>
    public static float SubPhase(float phase, float start, float end) => Clamp01((phase - start) / (end - start));

    /// <summary>Cuts the phase into equal parts: which part it is in, and how far in that part.</summary>
    public static void Split(float phase, int count, out float subPhase, out int index)
    {
        // With 4 parts, phase 0.6 gives position 2.4, so index 2 and subPhase 0.4. The cast cuts
        // toward zero, so the phase must not be negative.
        float position = count * phase;
        index = (int)position;
        subPhase = position - index;
        // Phase 1 lands on index 4 of 4, one past the last part. It becomes the end of part 3,
        // with subPhase 1 rather than 0.
        if (index >= count)
        {
            index = count - 1;
            subPhase = 1;
        }
    }

    /// <summary>Cuts the phase into equal parts, of which the last one keeps growing past 1.</summary>
    public static void SplitUnclampedLast(float phase, int count, out float subPhase, out int index)
    {
        float position = count * phase;
        index = (int)position;
        if (index >= count)
            index = count - 1;
        // Must come after the index is capped, since that is what lets the last part grow: phase
        // 1.25 with 4 parts is position 5, index 3, subPhase 2.
        subPhase = position - index;
    }

    /// <summary>
    /// The caller chooses the count here, whereas Map takes it from the enumeration.
    /// </summary>
    public static void Split<T>(float phase, int count, out float subPhase, out T value) where T : struct, Enum
    {
        Split(phase, count, out subPhase, out int index);
        value = EnumTools<T>.From(index);
    }

    /// <summary>Cuts the phase into as many parts as the enumeration has values; the phase becomes that of the part.</summary>
    public static T Map<T>(ref float phase) where T : struct, Enum
    {
        // The phase is passed by value before the call writes its out parameter, so one variable
        // can be both input and result.
        Split(phase, EnumTools<T>.Count, out phase, out int index);
        return EnumTools<T>.From(index);
    }

    /// <summary>
    /// The slope is 0 at both ends, so motion starts and stops softly; 0.25 gives 0.15625. Outside
    /// 0 to 1 the curve turns back, so clamp first.
    /// </summary>
    public static float Hermite(float p) => p * p * (3 - 2 * p);

    /// <summary>
    /// Here the curvature is 0 at both ends too, which makes it flatter there than Hermite: 0.25
    /// gives about 0.104.
    /// </summary>
    public static float HermiteStrong(float p) => p * p * p * (p * (6 * p - 15) + 10);

    /// <summary>Bounces less and less, and ends at 0.</summary>
    public static float Bounce(float p) => MathF.Abs((1 - p) * MathF.Sin((p + 1) * (p + 1) * 6.28f));

    /// <summary>Swings around 0, less and less.</summary>
    public static float Punch(float amplitude, float value) =>
        value is 0 or 1 ? 0 : amplitude * MathF.Pow(2, -10 * value) * MathF.Sin(value * Swing);

    /// <summary>Rises smoothly from 0 to 1. Unlike the other curves this one takes a value between start and end.</summary>
    public static float SmoothStep(float start, float end, float value)
    {
        // Math.Clamp throws when its minimum exceeds its maximum, so the bounds are sorted to
        // allow a falling range: from 10 to 0, value 2.5 gives t 0.75. Start and end must differ,
        // or 0/0 makes the result NaN.
        float t = (Math.Clamp(value, MathF.Min(start, end), MathF.Max(start, end)) - start) / (end - start);
        return t * t * (3 - 2 * t);
    }

    public static float Lerp(float start, float end, float value) => start + (end - start) * Clamp01(value);

    /// <summary>Blends two angles in degrees along the shorter way.</summary>
    public static float CLerp(float start, float end, float value)
    {
        // From 350 to 10, d is -340, so the blend goes up by 20 and ends at 370, not 10. The
        // result is not wrapped back into one turn.
        float d = end - start;
        if (d < -180)
            return start + (360 - start + end) * value;
        if (d > 180)
            return start - (360 - end + start) * value;
        return start + d * value;
    }

    /// <summary>Overshoots, swings back and settles.</summary>
    public static float Berp(float start, float end, float value)
    {
        // The clamp is needed: past 1, left would be negative, and its power of 2.2 would be NaN.
        // At 1, left is 0, which removes both swing and stretch and gives exactly end.
        float v = Clamp01(value);
        float left = 1 - v;
        float swing = MathF.Sin(v * Pi * (0.2f + 2.5f * v * v * v)) * MathF.Pow(left, 2.2f);
        return start + (end - start) * (1 + 1.2f * left) * (v + swing);
    }

    /// <summary>
    /// Swings around start and comes back to it; end sets just the strength of the swing.
    /// </summary>
    public static float Punch(float start, float end, float value) => start + Punch(end - start, value);

    public static float EaseInQuad(float start, float end, float value) => start + (end - start) * value * value;

    /// <summary>
    /// The product is negative between 0 and 2, hence the minus: 0.5 gives 0.5 * -1.5, which is
    /// three quarters of the way.
    /// </summary>
    public static float EaseOutQuad(float start, float end, float value) => start - (end - start) * value * (value - 2);

    public static float EaseInOutQuad(float start, float end, float value)
    {
        float half = (end - start) / 2;
        float w = value * 2;
        return w < 1 ? start + half * w * w : start - half * ((w - 1) * (w - 3) - 1);
    }

    public static float EaseInCubic(float start, float end, float value) => start + (end - start) * Cube(value);

    public static float EaseOutCubic(float start, float end, float value) => start + (end - start) * (Cube(value - 1) + 1);

    public static float EaseInOutCubic(float start, float end, float value)
    {
        float half = (end - start) / 2;
        float w = value * 2;
        return w < 1 ? start + half * Cube(w) : start + half * (Cube(w - 2) + 2);
    }

    public static float EaseInQuart(float start, float end, float value) => start + (end - start) * Fourth(value);

    /// <summary>
    /// An even power loses the sign of value - 1, so this subtracts where the cubic and quintic
    /// curves add.
    /// </summary>
    public static float EaseOutQuart(float start, float end, float value) => start - (end - start) * (Fourth(value - 1) - 1);

    public static float EaseInOutQuart(float start, float end, float value)
    {
        float half = (end - start) / 2;
        float w = value * 2;
        return w < 1 ? start + half * Fourth(w) : start - half * (Fourth(w - 2) - 2);
    }

    public static float EaseInQuint(float start, float end, float value) => start + (end - start) * Fifth(value);

    public static float EaseOutQuint(float start, float end, float value) => start + (end - start) * (Fifth(value - 1) + 1);

    public static float EaseInOutQuint(float start, float end, float value)
    {
        float half = (end - start) / 2;
        float w = value * 2;
        return w < 1 ? start + half * Fifth(w) : start + half * (Fifth(w - 2) + 2);
    }

    public static float EaseInSine(float start, float end, float value) => end - (end - start) * MathF.Cos(value * HalfPi);

    public static float EaseOutSine(float start, float end, float value) => start + (end - start) * MathF.Sin(value * HalfPi);

    public static float EaseInOutSine(float start, float end, float value) =>
        start - (end - start) / 2 * (MathF.Cos(value * Pi) - 1);

    /// <summary>
    /// At 0 this is still 1/1024 of the distance past start; EaseOutExpo stops as far short of end
    /// at 1.
    /// </summary>
    public static float EaseInExpo(float start, float end, float value) =>
        start + (end - start) * MathF.Pow(2, 10 * (value - 1));

    public static float EaseOutExpo(float start, float end, float value) =>
        start + (end - start) * (1 - MathF.Pow(2, -10 * value));

    public static float EaseInOutExpo(float start, float end, float value)
    {
        float half = (end - start) / 2;
        float w = value * 2;
        return w < 1
            ? start + half * MathF.Pow(2, 10 * (w - 1))
            : start + half * (2 - MathF.Pow(2, -10 * (w - 1)));
    }

    /// <summary>
    /// Needs a value from -1 to 1, as the root of a negative number is NaN.
    /// </summary>
    public static float EaseInCirc(float start, float end, float value) =>
        start - (end - start) * (MathF.Sqrt(1 - value * value) - 1);

    public static float EaseOutCirc(float start, float end, float value) =>
        start + (end - start) * MathF.Sqrt(1 - (value - 1) * (value - 1));

    public static float EaseInOutCirc(float start, float end, float value)
    {
        float half = (end - start) / 2;
        float w = value * 2;
        return w < 1
            ? start - half * (MathF.Sqrt(1 - w * w) - 1)
            : start + half * (MathF.Sqrt(1 - (w - 2) * (w - 2)) + 1);
    }

    public static float EaseInBounce(float start, float end, float value)
    {
        float d = end - start;
        // Plays EaseOutBounce backward and upside down. Passing 0 as its start yields a bare
        // distance to subtract.
        return start + d - EaseOutBounce(0, d, 1 - value);
    }

    public static float EaseOutBounce(float start, float end, float value)
    {
        // The steepness is 2.75 squared and the first limit is 1/2.75, so the first arc reaches
        // exactly 1 there. The later arcs are the same parabola, moved and raised to meet at 1 on
        // each limit.
        const float Steepness = 7.5625f;
        float v = value;
        float bounce;
        if (v < 0.36363637f)
            bounce = Steepness * v * v;
        else if (v < 0.72727275f)
            bounce = Steepness * (v - 0.54545456f) * (v - 0.54545456f) + 0.75f;
        else if (v < 0.9090909090909091)
            bounce = Steepness * (v - 0.8181818f) * (v - 0.8181818f) + 0.9375f;
        else
            bounce = Steepness * (v - 0.95454544f) * (v - 0.95454544f) + 0.984375f;
        return start + (end - start) * bounce;
    }

    public static float EaseInOutBounce(float start, float end, float value)
    {
        float d = end - start;
        float w = value * 2;
        return value < 0.5f
            ? start + (d - EaseOutBounce(0, d, 1 - w)) * 0.5f
            : start + d * 0.5f + EaseOutBounce(0, d, w - 1) * 0.5f;
    }

    /// <summary>
    /// The last factor is negative below about 0.63, so the curve first backs away from start, by
    /// up to a tenth of the distance.
    /// </summary>
    public static float EaseInBack(float start, float end, float value) =>
        start + (end - start) * value * value * ((BackOvershoot + 1) * value - BackOvershoot);

    public static float EaseOutBack(float start, float end, float value)
    {
        float u = value - 1;
        return start + (end - start) * (u * u * ((BackOvershoot + 1) * u + BackOvershoot) + 1);
    }

    public static float EaseInOutBack(float start, float end, float value)
    {
        float half = (end - start) / 2;
        float w = value * 2;
        if (w < 1)
            return start + half * w * w * ((BackInOutOvershoot + 1) * w - BackInOutOvershoot);
        float u = w - 2;
        return start + half * (u * u * ((BackInOutOvershoot + 1) * u + BackInOutOvershoot) + 2);
    }

    /// <summary>
    /// The ends are answered directly because the formula misses start at 0 by about 1/2048 of the
    /// distance.
    /// </summary>
    public static float EaseInElastic(float start, float end, float value) => value switch
    {
        0 => start,
        1 => end,
        _ => start - (end - start) * MathF.Pow(2, 10 * (value - 1)) * ElasticSwing(value - 1),
    };

    public static float EaseOutElastic(float start, float end, float value) => value switch
    {
        0 => start,
        1 => end,
        _ => end + (end - start) * MathF.Pow(2, -10 * value) * ElasticSwing(value),
    };

    public static float EaseInOutElastic(float start, float end, float value)
    {
        if (value == 0)
            return start;
        float w = value * 2;
        if (w == 2)
            return end;
        float half = (end - start) / 2;
        // Runs from -1 to 1 around the middle. At 0 the swing is -1, so both branches meet halfway
        // between start and end.
        float a = w - 1;
        return a < 0
            ? start - half * MathF.Pow(2, 10 * a) * ElasticSwing(a)
            : end + half * MathF.Pow(2, -10 * a) * ElasticSwing(a);
    }

    /// <summary>
    /// Radians per unit of value: one full swing takes 0.3, so a run from 0 to 1 holds three and a
    /// third swings.
    /// </summary>
    const float Swing = 2 * Pi / ElasticPeriod;

    /// <summary>
    /// The shift by a quarter period makes the sine -1 at 0, which puts EaseOutElastic at start and
    /// EaseInElastic at end there.
    /// </summary>
    static float ElasticSwing(float value) => MathF.Sin((value - ElasticPeriod / 4) * Swing);

    static float Clamp01(float value) => Math.Clamp(value, 0, 1);

    static float Cube(float v) => v * v * v;

    static float Fourth(float v) => v * v * v * v;

    static float Fifth(float v) => v * v * v * v * v;
}
