using Engine.Synthesis;

namespace Engine.Tests;

/// <summary>How a sound's energy lies between low and high.</summary>
sealed class Spectrum
{
    const int Size = 8192;

    readonly double[] _power = new double[Size / 2];

    public Spectrum(StereoWave wave)
    {
        var real = new double[Size];
        var imaginary = new double[Size];
        for (int at = 0; at == 0 || at + Size <= wave.Left.Length; at += Size / 2)
        {
            for (int i = 0; i < Size; i++)
            {
                double window = at + i < wave.Left.Length ? 0.5 - 0.5 * Math.Cos(Math.Tau * i / Size) : 0;
                real[i] = window == 0 ? 0 : wave.Left[at + i] * window;      // two real signals in one transform:
                imaginary[i] = window == 0 ? 0 : wave.Right[at + i] * window;      // the powers of both add up
            }

            Transform(real, imaginary);
            for (int k = 1; k < Size / 2; k++)
            {
                _power[k] += real[k] * real[k] + imaginary[k] * imaginary[k]
                    + real[Size - k] * real[Size - k] + imaginary[Size - k] * imaginary[Size - k];
            }
        }
    }

    /// <summary>Energy between two frequencies against the whole from 20 Hz to 18 kHz, in decibels.</summary>
    public double Share(double low, double high) => 10 * Math.Log10(Sum(low, high) / Math.Max(Sum(20, 18000), 1e-30) + 1e-12);

    double Sum(double low, double high)
    {
        const double width = (double)Acoustics.Rate / Size;
        double sum = 0;
        for (int k = Math.Max(1, (int)(low / width)); k < Math.Min(_power.Length, high / width); k++)
            sum += _power[k];
        return sum;
    }

    static void Transform(double[] real, double[] imaginary)
    {
        int n = real.Length;
        for (int i = 1, j = 0; i < n; i++)
        {
            int bit = n >> 1;
            for (; (j & bit) != 0; bit >>= 1)
                j ^= bit;
            j ^= bit;
            if (i < j)
            {
                (real[i], real[j]) = (real[j], real[i]);
                (imaginary[i], imaginary[j]) = (imaginary[j], imaginary[i]);
            }
        }

        for (int length = 2; length <= n; length <<= 1)
        {
            double turnReal = Math.Cos(Math.Tau / length), turnImaginary = -Math.Sin(Math.Tau / length);
            for (int i = 0; i < n; i += length)
            {
                double cosine = 1, sine = 0;
                for (int k = i; k < i + length / 2; k++)
                {
                    int m = k + length / 2;
                    double re = real[m] * cosine - imaginary[m] * sine, im = real[m] * sine + imaginary[m] * cosine;
                    (real[m], imaginary[m]) = (real[k] - re, imaginary[k] - im);
                    (real[k], imaginary[k]) = (real[k] + re, imaginary[k] + im);
                    (cosine, sine) = (cosine * turnReal - sine * turnImaginary, cosine * turnImaginary + sine * turnReal);
                }
            }
        }
    }
}
