using System.Linq;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Engine.Synthesis;

/// <summary>Places notes in the stereo field and in the room, then brings the whole to the loudness its author asked for.</summary>
sealed class Mixdown(int length, bool loops)
{
    const double Ceiling = -1.5;      // dB

    /// <summary>
    /// loud: LUFS wanted; hall: seconds of room; low: high-pass; air: dB above 7 kHz; warm: soft rounding of peaks.
    /// </summary>
    public static readonly Dictionary<string, SoundForm> Forms = SoundForm.Table("loud hall low air warm=number eq=hz:db:q,..");

    readonly float[] _left = new float[length], _right = new float[length];
    readonly short[] _clip = new short[2 * length];

    /// <summary>What goes into the room. It lies where the finished clip will, for a piece of music is large.</summary>
    Span<float> Sends => MemoryMarshal.Cast<short, float>(_clip.AsSpan());

    /// <summary>In a loop whatever rings past the end goes on at the start: that is what hides the seam.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Add(float[] wave, int at, double gain, double pan, double room)
    {
        double angle = (pan + 1) * Math.PI / 4;      // equal power
        var sends = Sends;
        float left = (float)(gain * Math.Cos(angle) * 1.414), right = (float)(gain * Math.Sin(angle) * 1.414), send = (float)(gain * room);
        for (int from = 0; from < wave.Length;)
        {
            if (at >= length)
            {
                if (!loops)
                    return;
                at %= length;
            }

            int count = Math.Min(wave.Length - from, length - at);
            for (int i = 0; i < count; i++)
            {
                float x = wave[from + i];
                _left[at + i] += x * left;
                _right[at + i] += x * right;
                sends[at + i] += x * send;
            }

            from += count;
            at += count;
        }
    }

    public StereoWave Finish(SoundSettings settings)
    {
        Wet(settings);
        Level(settings);
        if (settings.Has("warm"))
        {
            double drive = settings.Number("warm");
            Warm(_left, drive);
            Warm(_right, drive);
            Level(settings);
        }

        PeakLimiter.Apply(_left, _right, gains: Sends, Ceiling, loops);      // the room has been heard
        return new StereoWave(_left, _right, loops, _clip);
    }

    /// <summary>Room and tone. A loop's last two seconds warm them up, so that its end meets its start.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void Wet(SoundSettings settings)
    {
        var room = new Room(settings.Number("hall", 0.7));
        var sends = Sends;
        Filter[] left = Tone(settings), right = Tone(settings);
        for (int i = loops ? -Math.Min(length, 2 * Acoustics.Rate) : 0; i < length; i++)
        {
            int at = i < 0 ? i + length : i;
            var (l, r) = room.Next(sends[at]);
            l += _left[at];
            r += _right[at];
            for (int k = 0; k < left.Length; k++)
            {
                l = left[k].Next(l);
                r = right[k].Next(r);
            }

            if (i >= 0)
                (_left[at], _right[at]) = ((float)l, (float)r);
        }
    }

    static Filter[] Tone(SoundSettings settings)
    {
        var filters = new List<Filter> { new(Filter.Kind.High, settings.Number("low", 40)) };
        filters.AddRange(settings.Groups("eq").Select(band => new Filter(Filter.Kind.Bell, band[0], band[2], band[1])));
        if (settings.Has("air"))
            filters.Add(new Filter(Filter.Kind.HighShelf, 7000, 0.7, settings.Number("air")));
        return [.. filters];
    }

    /// <summary>The meter decides how loud a sound becomes: nobody has to balance by ear.</summary>
    void Level(SoundSettings settings)
    {
        double now = length > 8 * Acoustics.Rate ? LoudnessMeter.Integrated(_left, _right) : LoudnessMeter.Loudest(_left, _right);
        float gain = (float)Acoustics.Gain(settings.Number("loud", -20) - now);
        for (int i = 0; i < length; i++)
        {
            _left[i] *= gain;
            _right[i] *= gain;
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static void Warm(float[] samples, double drive)
    {
        for (int i = 0; i < samples.Length; i++)
            samples[i] = (float)(Math.Tanh(samples[i] * drive) / drive);
    }
}
