using System.Linq;
using System.Runtime.CompilerServices;

namespace Engine.Synthesis;

/// <summary>Loudness in LUFS as ITU-R BS.1770 defines it, at 48 kHz.</summary>
static class LoudnessMeter
{
    const int Step = Acoustics.Rate / 100;
    const int Block = 40;      // steps in 400 ms

    /// <summary>Loudness of a whole piece, without its pauses.</summary>
    public static double Integrated(float[] left, float[] right)
    {
        double[] energy = Weigh(left, right);
        var blocks = new List<double>();
        for (int i = 0; i + Block <= energy.Length; i += Block / 4)
            blocks.Add(energy.AsSpan(i, Block).ToArray().Average());
        double[] heard = [.. blocks.Where(block => Lufs(block) > -70)];
        if (heard.Length == 0)
            return Loudest(left, right);
        double gate = Lufs(heard.Average()) - 10;
        return Lufs(heard.Where(block => Lufs(block) > gate).Average());
    }

    /// <summary>The loudest 400 ms: the measure for short sounds. What is shorter counts as followed by silence.</summary>
    public static double Loudest(float[] left, float[] right)
    {
        double[] energy = Weigh(left, right);
        double sum = 0, most = 0;
        for (int i = 0; i < energy.Length; i++)
        {
            sum += energy[i] - (i >= Block ? energy[i - Block] : 0);
            most = Math.Max(most, sum);
        }

        return Lufs(most / Block);
    }

    /// <summary>Energy of both channels after the ear's filter, in steps of 10 ms.</summary>
    static double[] Weigh(float[] left, float[] right)
    {
        var energy = new double[(left.Length + Step - 1) / Step];
        Weigh(left, energy);
        if (left == right)
        {
            for (int i = 0; i < energy.Length; i++)
                energy[i] *= 2;
        }
        else
        {
            Weigh(right, energy);
        }

        return energy;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static void Weigh(float[] samples, double[] energy)
    {
        double a1 = 0, a2 = 0, b1 = 0, b2 = 0;
        for (int step = 0; step < energy.Length; step++)
        {
            double sum = 0;
            for (int i = step * Step, end = Math.Min(samples.Length, i + Step); i < end; i++)
            {
                double a = samples[i] + 1.69065929318241 * a1 - 0.73248077421585 * a2;
                double shelved = 1.53512485958697 * a - 2.69169618940638 * a1 + 1.19839281085285 * a2;
                a2 = a1;
                a1 = a;
                double b = shelved + 1.99004745483398 * b1 - 0.99007225036621 * b2, passed = b - 2 * b1 + b2;
                b2 = b1;
                b1 = b;
                sum += passed * passed;
            }

            energy[step] += sum / Step;
        }
    }

    static double Lufs(double energy) => -0.691 + 10 * Math.Log10(Math.Max(energy, 1e-12));
}
