namespace Engine.Synthesis;

/// <summary>
/// Holds the peaks of a sound, those between samples too, under a ceiling: its gain falls 2 ms ahead of a peak and
/// recovers in 80 ms. The mixer has a limiter of its own that works as it plays.
/// </summary>
sealed class PeakLimiter(double ceiling)
{
    const int Ahead = Acoustics.Rate / 500;
    const int Size = 128, Mask = Size - 1;      // holds the delay and the neighbours of its first sample

    /// <summary>Samples by which the sound comes out later.</summary>
    public const int Delay = Ahead + 2;

    static readonly double _back = 1 - Math.Exp(-1 / (0.08 * Acoustics.Rate));

    readonly double _top = Acoustics.Gain(ceiling);
    readonly float[] _left = new float[Size], _right = new float[Size];
    readonly double[] _gains = new double[Size];
    double _gain = 1;
    int _now;

    public (float Left, float Right) Next(float left, float right)
    {
        (_left[_now & Mask], _right[_now & Mask]) = (left, right);
        int judged = _now++ - 2;      // the first with two known neighbours behind it
        double peak = Math.Max(Peak(_left, judged), Peak(_right, judged)), gain = _gain + (1 - _gain) * _back;
        _gain = _gains[judged & Mask] = gain = peak > _top ? Math.Min(gain, _top / peak) : gain;
        for (int i = judged - 1; i > judged - Ahead && _gains[i & Mask] > (gain += 1.0 / Ahead); i--)
            _gains[i & Mask] = gain;
        int heard = (judged - Ahead) & Mask;
        return ((float)(_left[heard] * _gains[heard]), (float)(_right[heard] * _gains[heard]));
    }

    static double Peak(float[] x, int i)
    {
        float here = x[i & Mask], next = x[(i + 1) & Mask];
        return Math.Max(Math.Abs(here), Math.Abs(0.5625 * (here + next) - 0.0625 * (x[(i - 1) & Mask] + x[(i + 2) & Mask])));
    }
}
