using System.Linq;
using System.Runtime.CompilerServices;

namespace Engine.Synthesis;

/// <summary>Loudness in LUFS as ITU-R BS.1770 defines it, at 48 kHz.</summary>
sealed class LoudnessMeter
{
    /// <summary>Samples that are measured together: 10 ms.</summary>
    public const int Step = Acoustics.Rate / 100;

    const int Block = 40;      // steps in 400 ms

    readonly List<double> _energy = [];      // of both channels after the ear's filter
    Ear _left, _right;

    public static LoudnessMeter Of(StereoWave wave)
    {
        var meter = new LoudnessMeter();
        for (int at = 0; at < wave.Left.Length; at += Step)
        {
            int count = Math.Min(Step, wave.Left.Length - at);
            meter.Add(wave.Left.AsSpan(at, count), wave.Right.AsSpan(at, count));
        }

        return meter;
    }

    /// <summary>Measures the next step. Only the last one may be shorter.</summary>
    public void Add(ReadOnlySpan<float> left, ReadOnlySpan<float> right) => _energy.Add((_left.Weigh(left) + _right.Weigh(right)) / Step);

    /// <summary>Loudness of a whole piece, without its pauses.</summary>
    public double Integrated
    {
        get
        {
            var blocks = new List<double>();
            for (int i = 0; i + Block <= _energy.Count; i += Block / 4)
                blocks.Add(_energy.GetRange(i, Block).Average());
            double[] heard = [.. blocks.Where(block => Lufs(block) > -70)];
            if (heard.Length == 0)
                return Loudest;
            double gate = Lufs(heard.Average()) - 10;
            return Lufs(heard.Where(block => Lufs(block) > gate).Average());
        }
    }

    /// <summary>The loudest 400 ms: the measure for short sounds. What is shorter counts as followed by silence.</summary>
    public double Loudest
    {
        get
        {
            double sum = 0, most = 0;
            for (int i = 0; i < _energy.Count; i++)
            {
                sum += _energy[i] - (i >= Block ? _energy[i - Block] : 0);
                most = Math.Max(most, sum);
            }

            return Lufs(most / Block);
        }
    }

    static double Lufs(double energy) => -0.691 + 10 * Math.Log10(Math.Max(energy, 1e-12));

    struct Ear
    {
        double _a1, _a2, _b1, _b2;

        [MethodImpl(MethodImplOptions.AggressiveOptimization)]
        public double Weigh(ReadOnlySpan<float> samples)
        {
            double a1 = _a1, a2 = _a2, b1 = _b1, b2 = _b2, sum = 0;
            foreach (float x in samples)
            {
                double a = x + 1.69065929318241 * a1 - 0.73248077421585 * a2;
                double shelved = 1.53512485958697 * a - 2.69169618940638 * a1 + 1.19839281085285 * a2;
                a2 = a1;
                a1 = a;
                double b = shelved + 1.99004745483398 * b1 - 0.99007225036621 * b2, passed = b - 2 * b1 + b2;
                b2 = b1;
                b1 = b;
                sum += passed * passed;
            }

            _a1 = a1;
            _a2 = a2;
            _b1 = b1;
            _b2 = b2;
            return sum;
        }
    }
}
