using System.Collections.Concurrent;
using System.Linq;
using System.Runtime.CompilerServices;

namespace Engine.Synthesis;

/// <summary>
/// How a string, a bar, a reed, a crackle and a throat swing. Each fills a wave; the caller shapes it.
/// Here and around it, loops are compiled for speed at once: somebody waits for the first sound of a run.
/// </summary>
static class SoundModels
{
    const int Rate = Acoustics.Rate;
    const int WaveSteps = 2048;

    static readonly ConcurrentDictionary<(string Harmonics, int Highest), float[]> Waves = [];

    /// <summary>Three resonances of the mouth for each letter: Hz, Hz, Hz and their decibels.</summary>
    static readonly Dictionary<char, double[]> Mouths = new()
    {
        ['a'] = [750, 1150, 2600, 0, -3, -13],
        ['o'] = [470, 830, 2600, 0, -7, -18],
        ['u'] = [340, 720, 2500, 0, -11, -22],
        ['e'] = [480, 1750, 2600, 0, -8, -12],
        ['i'] = [300, 2100, 2900, 0, -11, -15],
        ['m'] = [260, 1000, 2200, -3, -22, -30],
    };

    /// <summary>
    /// Plucked string: a loop of one period that loses a little each round, the high parts faster.
    /// t60: ring at A3; hi: ring at 3 kHz; pick: where it is plucked, 0 to 0.5; touch: softness of the
    /// finger in Hz; grit: share of noise.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static void Pluck(float[] wave, SoundSettings settings, double hz, double ring, double velocity, Noise noise)
    {
        double w = Math.Tau * hz / Rate;
        double damp = Damping(hz, ring, Math.Min(settings.Number("hi", 0.3), ring * 0.9));
        double loss = Math.Min(0.99999, Math.Pow(10, -3 / (hz * ring)) / Passed(damp, w));

        double period = Rate / hz - Math.Atan2(damp * Math.Sin(w), 1 - damp * Math.Cos(w)) / w;      // the loss filter delays too
        int whole = (int)(period - 0.4);
        double rest = period - whole, allPass = (1 - rest) / (1 + rest);
        double[] loop = Plucked(whole, settings, velocity, ref noise);

        // One round before the start settles the filters, or the second period would begin with a click.
        double low = 0, lastIn = 0, lastOut = 0;
        for (int i = -whole, at = 0; i < wave.Length; i++)
        {
            double heard = loop[at];
            low = heard * (1 - damp) + low * damp;
            double lost = low * loss, next = allPass * (lost - lastOut) + lastIn;
            lastIn = lost;
            lastOut = next;
            if (i >= 0)
            {
                loop[at] = next;
                wave[i] = (float)(heard * 0.5);
            }

            if (++at == whole)
                at = 0;
        }
    }

    /// <summary>
    /// Struck bar, bell, glass or drum skin: a few dying sine waves. parts: ratio:gain:ring of each; hard:
    /// how much the velocity brings out the upper ones.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static void Bar(float[] wave, SoundSettings settings, double hz, double ring, double velocity)
    {
        double hard = Math.Pow(velocity / 0.7, settings.Number("hard", 0.8)), brought = 1;
        foreach (double[] part in settings.Groups("parts", "1:1:1"))
        {
            double partHz = hz * part[0], gain = part[1] * brought, life = ring * part[2];
            brought *= hard;
            if (partHz > 15000)
                continue;
            double fall = Math.Exp(-Acoustics.Fall60 / (life * Rate)), w = Math.Tau * partHz / Rate;
            double turn = 2 * fall * Math.Cos(w), lose = fall * fall, last = 0, before = -gain * Math.Sin(w) / fall;
            int length = Math.Min(wave.Length, (int)(life * Rate * 1.3));
            for (int i = 0; i < length; i++)
            {
                double next = turn * last - lose * before;
                before = last;
                last = next;
                wave[i] += (float)(next * 0.5);
            }
        }
    }

    /// <summary>
    /// Held wave. harm: strengths of the harmonics; fm = ratio:index:fall; reeds: detunings in cents that
    /// sound together; vib = rate:cents:delay; bend: curve in semitones; drift: unsteadiness in cents; air: breath.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static void Tone(float[] wave, SoundSettings settings, double hz, double velocity, Noise noise)
    {
        double[] reeds = settings.Numbers("reeds", "0"), vibrato = settings.Numbers("vib"), fm = settings.Numbers("fm");
        var bend = new Curve(settings.Groups("bend"));
        float[] period = Wave(settings.Text("harm", "1"), (int)(14000 / hz));
        double drift = settings.Number("drift"), wander = 0, air = settings.Number("air"), breath = 0;
        double index = fm.Length > 0 ? fm[1] * velocity / 0.7 : 0, fall = fm.Length > 2 ? Math.Exp(-Acoustics.Fall60 / (fm[2] * Rate)) : 1;
        double step = 0, modulator = 0, level = 0.5 / Math.Sqrt(reeds.Length);
        var phases = new double[reeds.Length];
        for (int reed = 1; reed < reeds.Length; reed++)
            phases[reed] = noise.Next();
        double[] ratios = Array.ConvertAll(reeds, cents => Math.Pow(2, cents / 1200));

        for (int i = 0; i < wave.Length; i++)
        {
            if (i % 16 == 0)      // pitch moves slowly
            {
                double time = (double)i / Rate, semitones = bend.At(time);
                if (vibrato.Length > 0)
                    semitones += vibrato[1] / 100 * Math.Clamp((time - vibrato[2]) * 4, 0, 1) * Math.Sin(Math.Tau * vibrato[0] * time);
                if (drift > 0)
                {
                    wander += noise.Both() * 0.05 - wander * 0.004;
                    semitones += wander * drift / 100;
                }
                step = hz * Math.Pow(2, semitones / 12) / Rate;
            }

            double push = 0, sum = 0;
            if (index > 0)
            {
                push = index * Math.Sin(Math.Tau * modulator) / Math.Tau;
                modulator = Turn(modulator + step * fm[0]);
                index *= fall;
            }

            for (int reed = 0; reed < phases.Length; reed++)
            {
                sum += Read(period, Turn(phases[reed] + push));
                phases[reed] = Turn(phases[reed] + step * ratios[reed]);
            }

            if (air > 0)
            {
                breath = breath * 0.6 + noise.Both() * 0.4;
                sum += air * breath;
            }
            wave[i] = (float)(sum * level);
        }
    }

    /// <summary>Many tiny drops or crackles. rate: in a second; span = low:high Hz; ring: seconds; rise: semitones up in each.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static void Grains(float[] wave, SoundSettings settings, Noise noise)
    {
        double[] span = settings.Numbers("span", "400:1200");
        double rate = settings.Number("rate", 20), ring = settings.Number("ring", 0.05), rise = settings.Number("rise");
        for (double time = 0; ; time -= Math.Log(noise.Next() + 1e-9) / rate)
        {
            int at = (int)(time * Rate);
            if (at >= wave.Length)
                return;
            double hz = span[0] * Math.Pow(span[1] / span[0], noise.Next()), size = noise.Next(), life = ring * (0.5 + noise.Next());
            double gain = 0.1 + 0.9 * size * size * size, fall = Math.Exp(-Acoustics.Fall60 / (life * Rate));
            double phase = 0, step = hz / Rate, up = Math.Pow(2, rise / 12 / (life * Rate));
            int length = Math.Min(wave.Length - at, (int)(life * Rate)), onset = Math.Max(24, (int)(Rate / hz));
            for (int i = 0; i < length; i++)
            {
                double rising = i < onset ? 0.5 - 0.5 * Math.Cos(Math.PI * i / onset) : 1;      // a corner here would click
                wave[at + i] += (float)(gain * rising * Math.Sin(Math.Tau * phase));
                phase += step;
                step *= up;
                gain *= fall;
            }
        }
    }

    /// <summary>
    /// A voice without words. say: letters at times (a o u e i m); bend: melody in semitones; size: above 1 for
    /// small people; breath: share of air.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static void Voice(float[] wave, SoundSettings settings, double hz, Noise noise)
    {
        Curve[] mouth = Mouth(settings.Text("say", "a:0"));
        var bend = new Curve(settings.Groups("bend"));
        float[] period = Wave("saw", (int)(9000 / hz / 1.5));
        double size = settings.Number("size", 1), air = settings.Number("breath", 0.06), phase = 0, step = 0, wander = 0;
        var resonances = new Filter[3];
        var gains = new double[3];
        for (int i = 0; i < wave.Length; i++)
        {
            if (i % 32 == 0)
            {
                double time = (double)i / Rate, vibrato = 0.18 * Math.Clamp(time * 3 - 0.5, 0, 1) * Math.Sin(Math.Tau * 5.6 * time);
                wander += noise.Both() * 0.03 - wander * 0.01;
                step = hz * Math.Pow(2, (bend.At(time) + wander + vibrato) / 12) / Rate;
                for (int k = 0; k < 3; k++)
                {
                    double centre = mouth[k].At(time) * size;
                    resonances[k].Tune(Filter.Kind.Band, centre, centre / (70 + centre * 0.05));
                    gains[k] = Acoustics.Gain(mouth[k + 3].At(time));
                }
            }

            double source = Read(period, phase) + air * noise.Both();
            phase = Turn(phase + step);
            double low = resonances[0].Next(source) * gains[0];
            double middle = resonances[1].Next(source) * gains[1];
            double high = resonances[2].Next(source) * gains[2];
            wave[i] = (float)(low - middle + high);
        }
    }

    /// <summary>How dull the string's loop must be for 3 kHz to ring for the wanted time.</summary>
    static double Damping(double hz, double ring, double highRing)
    {
        double want = Math.Pow(10, -3 / hz * (1 / highRing - 1 / ring)), low = 0, high = 0.98;
        for (int i = 0; i < 30; i++)
        {
            double middle = (low + high) / 2;
            if (Passed(middle, Math.Tau * 3000 / Rate) / Passed(middle, Math.Tau * hz / Rate) > want)
                low = middle;
            else
                high = middle;
        }

        return low;
    }

    static double Passed(double damp, double w) => (1 - damp) / Math.Sqrt(1 - 2 * damp * Math.Cos(w) + damp * damp);

    /// <summary>The force of a plucked string on its bridge is a pulse wave; the finger rounds it.</summary>
    static double[] Plucked(int length, SoundSettings settings, double velocity, ref Noise noise)
    {
        double pick = settings.Number("pick", 0.2), grit = settings.Number("grit", 0.05), low = 0;
        double soft = Math.Exp(-Math.Tau * settings.Number("touch", 2500) * Math.Pow(velocity / 0.7, 0.8) / Rate);
        var loop = new double[length];
        for (int i = 0; i < length; i++)
            loop[i] = (i < pick * length ? 1 - pick : -pick) / Math.Sqrt(pick * (1 - pick)) + grit * noise.Both() * 1.7;
        for (int pass = 0; pass < 4; pass++)      // twice, each time after a round that settles the filter
        {
            for (int i = 0; i < length; i++)
            {
                low = loop[i] * (1 - soft) + low * soft;
                if (pass % 2 == 1)
                    loop[i] = low;
            }
        }

        double mean = loop.Average();
        for (int i = 0; i < length; i++)
            loop[i] -= mean;
        return loop;
    }

    static Curve[] Mouth(string say)
    {
        string[][] letters = Array.ConvertAll(say.Split(','), part => part.Split(':'));
        var curves = new Curve[6];
        for (int k = 0; k < curves.Length; k++)
            curves[k] = new Curve(Array.ConvertAll(letters, letter => PointOf(letter, k)));
        return curves;

        static double[] PointOf(string[] letter, int resonance) => [SoundSettings.ParseNumber(letter[1]), Mouths[letter[0][0]][resonance]];
    }

    /// <summary>A period made from its harmonics, none above the given one, with room to read past the end.</summary>
    static float[] Wave(string harmonics, int highest) => Waves.GetOrAdd((harmonics, Math.Clamp(highest, 1, 40)), static key =>
    {
        double[] strengths = key.Harmonics == "saw"
            ? [.. Enumerable.Range(1, 40).Select(k => 1.0 / k)]
            : Array.ConvertAll(key.Harmonics.Split(':'), SoundSettings.ParseNumber);
        var wave = new float[WaveSteps + 2];
        double power = Math.Sqrt(strengths.Sum(strength => strength * strength));
        for (int k = 1; k <= Math.Min(strengths.Length, key.Highest); k++)
        {
            for (int i = 0; i < wave.Length; i++)
                wave[i] += (float)(strengths[k - 1] / power * Math.Sin(Math.Tau * k * i / WaveSteps));
        }

        return wave;
    });

    static double Turn(double phase) => phase - Math.Floor(phase);

    static double Read(float[] period, double phase)
    {
        double x = phase * WaveSteps;
        int step = (int)x;
        return period[step] + (period[step + 1] - period[step]) * (x - step);
    }
}
