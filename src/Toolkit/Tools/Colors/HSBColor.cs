/*
 * Converts colours to hue, saturation and brightness and back, compares them and blends them.
 * FromColor takes brightness from the strongest channel, saturation from the spread of the
 * channels and hue from which channel leads; ToColor rebuilds the channels from these. Lerp blends
 * the fields directly and leaves the hue to LerpHue, which works in degrees, while the fields hold
 * shares of the circle.
 */
using Engine;

namespace Varnholt.Tools;

/// <summary>A colour by its hue, saturation and brightness, each from 0 to 1, and its alpha.</summary>
public struct HSBColor
{
    // Colours this near are equal.
    const float SameSquared = 9.9999994e-11f;

    /// <summary>A share of the full circle: 0 red, 1/3 green, 2/3 blue, 1 red again.</summary>
    public float h;
    public float s;
    public float b;
    public float a;

    public HSBColor(float h, float s, float b, float a = 1) => (this.h, this.s, this.b, this.a) = (h, s, b, a);

    public HSBColor(Color color) => this = FromColor(color);

    public float this[int index]
    {
        readonly get => index switch
        {
            0 => h,
            1 => s,
            2 => b,
            3 => a,
            _ => throw new IndexOutOfRangeException("Invalid Vector3 index!"),
        };
        set
        {
            switch (index)
            {
                case 0: h = value; break;
                case 1: s = value; break;
                case 2: b = value; break;
                case 3: a = value; break;
                default: throw new IndexOutOfRangeException("Invalid Vector3 index!");
            }
        }
    }

    public static implicit operator Vector4(HSBColor color) => new(color.h, color.s, color.b, color.a);

    public static implicit operator HSBColor(Vector4 vector) => new(vector.X, vector.Y, vector.Z, vector.W);

    /// <summary>
    /// Alpha counts here, and a squared distance of 1e-10 means about 0.00001 apart. Hues 0 and 1
    /// differ although both are red. EqualsOpaque instead wants exact values and ignores alpha.
    /// </summary>
    public static bool operator ==(HSBColor left, HSBColor right) => Vector4.DistanceSquared(left, right) < SameSquared;

    public static bool operator !=(HSBColor left, HSBColor right) => !(left == right);

    public override readonly bool Equals(object? obj) => obj is HSBColor other && this == other;

    public override readonly int GetHashCode() =>
        h.GetHashCode() ^ s.GetHashCode() << 2 ^ b.GetHashCode() >> 2 ^ a.GetHashCode() >> 1;

    public override readonly string ToString() => FormattableString.Invariant($"H:{h} S:{s} B:{b} A:{a}");

    public static bool EqualsOpaque(HSBColor left, HSBColor right) => left.h == right.h && left.s == right.s && left.b == right.b;

    public static HSBColor FromColor(Color color)
    {
        var (r, g, b, a) = color;
        float max = MathF.Max(r, MathF.Max(g, b));
        // Black has no hue or saturation, and leaving here avoids dividing by a zero max below.
        if (max <= 0)
            return new HSBColor(0, 0, 0, a);

        float range = max - MathF.Min(r, MathF.Min(g, b));
        float degrees = 0;
        if (range > 0)
        {
            // The leading channel sets the base angle, and the other two shift it by up to 60
            // degrees. Orange (1, 0.5, 0) gives 30; (1, 0, 0.5) gives -30, which becomes 330. Only
            // the red case can go negative.
            if (g == max)
                degrees = (b - r) / range * 60 + 120;
            else if (b == max)
                degrees = (r - g) / range * 60 + 240;
            else
                degrees = (g - b) / range * 60;
            if (degrees < 0)
                degrees += 360;
        }
        return new HSBColor(degrees * 0.0027777778f, range / max, max, a);
    }

    /// <param name="opaque">Changes nothing: the alpha is always taken over.</param>
    public static Color ToColor(HSBColor hsbColor, bool opaque = false) => hsbColor.ToColor(opaque);

    /// <param name="opaque">Changes nothing: the alpha is always taken over.</param>
    public readonly Color ToColor(bool opaque = false)
    {
        if (s == 0)
            return Clamped(b, b, b);

        // Hue 0.25, saturation 0.5 and brightness 0.8 give 90 degrees, range 0.4, low 0.4 and
        // falling 0.6, so the result is (0.6, 0.8, 0.4).
        float degrees = h * 360;
        float range = b * s;
        float low = b - range;
        float rising = low + range * (degrees % 120) / 60;          // in the first half of each third of the circle
        float falling = low + range * (120 - degrees % 120) / 60;   // in the second half
        // Exactly 360 needs its own arm: the remainder is 0 there, so falling would be low plus
        // twice the range instead of low.
        return degrees switch
        {
            < 60 => Clamped(b, rising, low),
            < 120 => Clamped(falling, b, low),
            < 180 => Clamped(low, b, rising),
            < 240 => Clamped(low, falling, b),
            < 300 => Clamped(rising, low, b),
            < 360 => Clamped(b, low, falling),
            360 => Clamped(b, low, low),
            _ => Clamped(0, 0, 0),
        };
    }

    /// <summary>Blends along the shorter way around the circle. Black and grey take the other colour's hue.</summary>
    public static HSBColor Lerp(HSBColor a, HSBColor b, float t)
    {
        t = t.Clamp01();
        var (hue, saturation) = (a.h, a.s);
        // A black start takes the other's hue and saturation even at t = 0, so only brightness and
        // alpha change on the way. A black end keeps the start's.
        if (a.b == 0)
        {
            (hue, saturation) = (b.h, b.s);
        }
        else if (b.b != 0)
        {
            saturation = a.s + (b.s - a.s) * t;
            if (a.s == 0)
                hue = b.h;
            else if (b.s != 0)
                hue = LerpHue(a.h * 360, b.h * 360, t) / 360;
        }
        return new HSBColor(hue, saturation, a.b + (b.b - a.b) * t, a.a + (b.a - a.a) * t);
    }

    static float LerpHue(float from, float to, float t)
    {
        // Brings the way into 0 to 360, then turns back if that is shorter. From 350 to 30 it is
        // -320, then 40; halfway gives 370, which wraps to 10. Exactly 180 goes upwards.
        float way = to - from;
        way -= MathF.Floor(way / 360) * 360;
        if (way > 180)
            way -= 360;
        float degrees = from + way * t;
        while (degrees < 0)
            degrees += 360;
        while (degrees > 360)
            degrees -= 360;
        return degrees;
    }

    /// <summary>
    /// Holds red, green and blue within 0 to 1; alpha passes unchanged.
    /// </summary>
    readonly Color Clamped(float red, float green, float blue) => new(red.Clamp01(), green.Clamp01(), blue.Clamp01(), a);
}
