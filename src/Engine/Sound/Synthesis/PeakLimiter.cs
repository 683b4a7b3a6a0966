using System.Runtime.CompilerServices;

namespace Engine.Synthesis;

/// <summary>
/// Holds the peaks of a whole sound, those between samples too, under a ceiling: its gain falls 2 ms ahead
/// of a peak and recovers in 80 ms. The mixer has a limiter of its own that works as it plays.
/// </summary>
static class PeakLimiter
{
    /// <param name="gains">Room to work in, as long as the sound.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static void Apply(float[] left, float[] right, Span<float> gains, double ceiling, bool loop)
    {
        int length = left.Length, ahead = Acoustics.Rate / 500;
        double top = Acoustics.Gain(ceiling), back = 1 - Math.Exp(-1 / (0.08 * Acoustics.Rate));
        bool any = false;
        for (int i = 0; i < length; i++)
        {
            double peak = Math.Max(Peak(left, i), Peak(right, i));
            gains[i] = peak > top ? (float)(top / peak) : 1f;
            any |= gains[i] < 1;
        }

        if (!any)
            return;
        int rounds = loop ? 2 : 1;      // a loop goes round twice, so that its ends agree
        double gain = 1;
        for (int k = 0; k < length * rounds; k++)
            gains[k % length] = (float)(gain = Math.Min(gains[k % length], gain + (1 - gain) * back));
        gain = 1;
        for (int k = length * rounds - 1; k >= 0; k--)
            gains[k % length] = (float)(gain = Math.Min(gains[k % length], gain + 1.0 / ahead));
        for (int i = 0; i < length; i++)
        {
            left[i] *= gains[i];
            right[i] *= gains[i];
        }
    }

    static double Peak(float[] x, int i)
    {
        double here = Math.Abs(x[i]);
        if (i < 1 || i + 2 >= x.Length)
            return here;
        return Math.Max(here, Math.Abs(0.5625 * (x[i] + x[i + 1]) - 0.0625 * (x[i - 1] + x[i + 2])));
    }
}
