using System.Diagnostics;
using System.IO;
using System.Linq;
using Engine.Synthesis;

namespace Engine.Tests;

/// <summary>
/// Makes a sound and measures what a listener would mind: wrong loudness, peaks near full scale, rumble, harsh
/// highs, clicks, and a sound that vanishes on one speaker.
/// </summary>
sealed record SoundReport
{
    const double Quietest = -120;

    public required string Sound { get; init; }

    public required double Seconds { get; init; }

    /// <summary>LUFS.</summary>
    public required double Loudness { get; init; }

    /// <summary>Highest point between the samples, dB of full scale.</summary>
    public required double Peak { get; init; }

    /// <summary>Energy below 60 Hz against the whole, dB.</summary>
    public required double Rumble { get; init; }

    /// <summary>Energy from 2 to 5 kHz against the whole, dB.</summary>
    public required double Harshness { get; init; }

    /// <summary>
    /// How far the worst jump sticks out of its surroundings: music and noise stay below 12, a cut wave gives 20 and more.
    /// </summary>
    public required double Click { get; init; }

    /// <summary>The second at which the worst jump is.</summary>
    public required double ClickAt { get; init; }

    /// <summary>Constant part, dB.</summary>
    public required double Offset { get; init; }

    /// <summary>Loudness lost on one speaker, dB.</summary>
    public required double MonoLoss { get; init; }

    /// <summary>Milliseconds that it took to make.</summary>
    public required double Made { get; init; }

    public required IReadOnlyList<string> Faults { get; init; }

    /// <summary>Leaves a table of all effects and pieces in a folder, and each as a .wav file to listen to.</summary>
    public static void Write(SoundLibrary library, string folder)
    {
        var reports = library.Scores.Concat(library.Effects).Select(name => Of(library, name, folder).ToString());
        const string Head = "sound                  s    LUFS   peak  <60Hz  2-5k  click  offset  mono    ms";
        File.WriteAllLines(Path.Combine(folder, "sounds.txt"), reports.Prepend(Head));
    }

    public static SoundReport Of(SoundLibrary library, string name, string? waves = null)
    {
        long start = Stopwatch.GetTimestamp();
        var clip = library.Render(new SoundName(name));
        double made = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        if (waves != null)
            WaveFile.Write(Path.Combine(waves, name + ".wav"), clip);
        return Of(name, StereoWave.Of(clip), made);
    }

    public static SoundReport Of(string name, StereoWave wave, double made = 0)
    {
        bool isMusic = wave.Seconds > 8;
        var spectrum = new Spectrum(wave);
        var (click, clickAt) = new[] { WorstClick(wave.Left, wave.Loops), WorstClick(wave.Right, wave.Loops) }.Max();
        var meter = LoudnessMeter.Of(wave);
        double loudness = isMusic ? meter.Integrated : meter.Loudest;
        double peak = Math.Max(TruePeak(wave.Left), TruePeak(wave.Right));
        double rumble = spectrum.Share(20, 60), harshness = spectrum.Share(2000, 5000), mono = LostInMono(wave);
        double offset = Acoustics.Decibels(Math.Max(Middle(wave.Left), Middle(wave.Right)));

        var faults = new List<string>();
        if (peak > -1)
            faults.Add("too near full scale");
        if (rumble > -12)
            faults.Add("rumbles below 60 Hz");
        if (isMusic && harshness > -10)
            faults.Add("harsh");
        if (mono > 1.5)
            faults.Add("thin on one speaker");
        if (click > 15)
            faults.Add(FormattableString.Invariant($"clicks at {clickAt:F3} s"));
        if (offset > -60)
            faults.Add("lies off the middle");
        return new SoundReport
        {
            Sound = name,
            Seconds = wave.Seconds,
            Loudness = loudness,
            Peak = peak,
            Rumble = rumble,
            Harshness = harshness,
            Click = click,
            ClickAt = clickAt,
            Offset = Math.Max(Quietest, offset),
            MonoLoss = mono,
            Made = made,
            Faults = faults,
        };

        static double Middle(float[] samples) => Math.Abs(samples.Average(x => (double)x));
    }

    public override string ToString()
    {
        var levels = FormattableString.Invariant($"{Loudness,6:F1} {Peak,6:F1} {Rumble,6:F0} {Harshness,5:F0}");
        var flaws = FormattableString.Invariant($"{Click,6:F0} {Offset,7:F0} {MonoLoss,5:F1}");
        return FormattableString.Invariant($"{Sound,-18} {Seconds,6:F2} {levels} {flaws} {Made,5:F0}  {string.Join(", ", Faults)}");
    }

    /// <summary>Looks between the samples with four times as many points through a windowed sinc.</summary>
    static double TruePeak(float[] samples)
    {
        const int half = 12;
        double most = samples.Max(Math.Abs);
        var sinc = new double[2 * half];
        for (int phase = 1; phase < 4; phase++)
        {
            for (int k = 0; k < sinc.Length; k++)
            {
                double t = k - half + 1 - phase / 4.0;
                sinc[k] = Math.Sin(Math.PI * t) / (Math.PI * t) * (0.5 + 0.5 * Math.Cos(Math.PI * t / half));
            }

            for (int i = half - 1; i + half < samples.Length; i++)
            {
                if (Math.Abs(samples[i]) < most * 0.5 && Math.Abs(samples[i + 1]) < most * 0.5)
                    continue;
                double between = 0;
                for (int k = 0; k < sinc.Length; k++)
                    between += samples[i + k - half + 1] * sinc[k];
                most = Math.Max(most, Math.Abs(between));
            }
        }

        return Acoustics.Decibels(most);
    }

    /// <summary>
    /// How far a bend between neighbouring samples sticks out of those within 12 ms around it, also across the
    /// ends: a loop's end meets its start, any other sound meets silence.
    /// </summary>
    static (double Size, double Second) WorstClick(float[] samples, bool loops)
    {
        const int near = Acoustics.Rate / 80, skip = 4, pad = near + skip + 3;
        const double audible = 0.001;      // -60 dB
        int length = samples.Length;
        var bends = new double[length + 2 * pad];
        for (int i = 0; i < bends.Length; i++)
            bends[i] = At(i - pad - 1) - 2 * At(i - pad) + At(i - pad + 1);
        var sums = new double[bends.Length + 1];
        for (int i = 0; i < bends.Length; i++)
            sums[i + 1] = sums[i] + bends[i] * bends[i];

        (double Size, double Second) worst = (0, 0);
        for (int i = near + skip; i < bends.Length - near - skip - 1; i++)
        {
            if (Math.Abs(bends[i]) < audible)
                continue;
            double around = sums[i - skip] - sums[i - skip - near] + sums[i + skip + 1 + near] - sums[i + skip + 1];
            double size = Math.Abs(bends[i]) / Math.Sqrt(around / (2 * near) + 1e-9);
            if (size > worst.Size)
                worst = (size, (i - pad) / (double)Acoustics.Rate);
        }

        return worst;

        float At(int i) => i >= 0 && i < length ? samples[i] : loops ? samples[(i % length + length) % length] : 0;
    }

    static double LostInMono(StereoWave wave)
    {
        double both = 0, mono = 0;
        for (int i = 0; i < wave.Left.Length; i++)
        {
            double left = wave.Left[i], right = wave.Right[i];
            both += left * left + right * right;
            mono += (left + right) * (left + right) / 2;
        }

        return 10 * Math.Log10(both / Math.Max(mono, 1e-12));
    }
}
