using System.Runtime.CompilerServices;

namespace Engine.Synthesis;

/// <summary>A state-variable filter, which stays clean while its frequency moves.</summary>
struct Filter
{
    public enum Kind
    {
        Low,
        High,
        Band,
        Bell,
        HighShelf,
    }

    double _a1, _a2, _a3, _m0, _m1, _m2, _s1, _s2;

    public Filter(Kind kind, double hz, double q = 0.707, double decibels = 0) => Tune(kind, hz, q, decibels);

    public void Tune(Kind kind, double hz, double q = 0.707, double decibels = 0)
    {
        double amplitude = decibels == 0 ? 1 : Math.Pow(10, decibels / 40);
        double g = Math.Tan(Math.PI * Math.Clamp(hz, 10, Acoustics.Rate * 0.45) / Acoustics.Rate);
        double k = 1 / q;
        switch (kind)
        {
            case Kind.Low:
                SetMix(0, 0, 1);
                break;
            case Kind.High:
                SetMix(1, -k, -1);
                break;
            case Kind.Band:
                SetMix(0, k, 0);
                break;
            case Kind.Bell:
                k /= amplitude;
                SetMix(1, k * (amplitude * amplitude - 1), 0);
                break;
            case Kind.HighShelf:
                SetMix(amplitude * amplitude, k * (1 - amplitude) * amplitude, 1 - amplitude * amplitude);
                g *= Math.Sqrt(amplitude);
                break;
        }

        _a1 = 1 / (1 + g * (g + k));
        _a2 = g * _a1;
        _a3 = g * _a2;
    }

    /// <summary>Sets how much is heard of what comes in, of its middle and of its low part.</summary>
    void SetMix(double whole, double band, double low)
    {
        _m0 = whole;
        _m1 = band;
        _m2 = low;
    }

    public double Next(double x)
    {
        double v3 = x - _s2, v1 = _a1 * _s1 + _a2 * v3, v2 = _s2 + _a2 * _s1 + _a3 * v3;
        _s1 = 2 * v1 - _s1;
        _s2 = 2 * v2 - _s2;
        return _m0 * x + _m1 * v1 + _m2 * v2;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Run(Span<float> samples)
    {
        var filter = this;      // in registers, not in memory
        for (int i = 0; i < samples.Length; i++)
            samples[i] = (float)filter.Next(samples[i]);
        this = filter;
    }
}
