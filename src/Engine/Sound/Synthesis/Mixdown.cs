using System.Linq;
using System.Runtime.CompilerServices;

namespace Engine.Synthesis;

/// <summary>
/// Places notes in the stereo field and in the room, then brings the whole to the loudness its author asked for. It works
/// in steps of 10 ms, so that a piece of music takes little more memory than the clip that it becomes.
/// </summary>
sealed class Mixdown
{
    const double Ceiling = -1.5;      // dB
    const int Step = LoudnessMeter.Step;
    const int RoomRings = 2 * Acoustics.Rate;

    /// <summary>
    /// loud: LUFS wanted; hall: seconds of room; low: high-pass; air: dB above 7 kHz; warm: soft rounding of peaks.
    /// </summary>
    public static readonly Dictionary<string, SoundForm> Forms = SoundForm.Table("loud hall low air warm=number eq=hz:db:q,..");

    readonly SoundSettings _settings;
    readonly int _length;
    readonly bool _loops;

    /// <summary>
    /// The finished sound, and until then what has left the room: each step with a scale of its own, so that quiet ones stay exact.
    /// </summary>
    readonly short[] _clip;
    readonly float[] _scales;

    /// <summary>Notes that still sound: behind the last sample comes the first.</summary>
    readonly float[] _left, _right, _sends;

    /// <summary>What rings past the end of a loop. It is heard at its start: that is what hides the seam.</summary>
    readonly float[] _lateLeft, _lateRight;

    readonly float[] _stepLeft = new float[Step], _stepRight = new float[Step];
    readonly Room _room;
    readonly Filter[] _toneLeft, _toneRight;
    int _mixed;      // samples that no note can change any more
    double _gain = 1, _drive, _gainAfter = 1;

    /// <param name="longest">Samples of the longest note.</param>
    public Mixdown(SoundSettings settings, int length, bool loops, int longest)
    {
        (_settings, _length, _loops) = (settings, length, loops);
        (_clip, _scales) = (new short[2 * length], new float[(length + Step - 1) / Step]);
        int sounding = (longest / Step + 2) * Step, late = loops ? Math.Min(length, sounding + RoomRings) : 0;
        (_left, _right, _sends) = (new float[sounding], new float[sounding], new float[sounding]);
        (_lateLeft, _lateRight) = (new float[late], new float[late]);
        _room = new Room(settings.Number("hall", 0.7));
        (_toneLeft, _toneRight) = (Tone(settings), Tone(settings));
    }

    /// <summary>Adds a note. Notes come in the order in which they begin.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Add(float[] wave, int at, double gain, double pan, double room)
    {
        MixUntil(at);
        double angle = (pan + 1) * Math.PI / 4;      // equal power
        float left = (float)(gain * Math.Cos(angle) * 1.414), right = (float)(gain * Math.Sin(angle) * 1.414), send = (float)(gain * room);
        for (int from = 0; from < wave.Length;)
        {
            int to = (at + from) % _left.Length, count = Math.Min(wave.Length - from, _left.Length - to);
            for (int i = 0; i < count; i++)
            {
                float x = wave[from + i];
                _left[to + i] += x * left;
                _right[to + i] += x * right;
                _sends[to + i] += x * send;
            }

            from += count;
        }
    }

    public Clip Finish()
    {
        MixUntil(_length + (_loops ? _left.Length + RoomRings : Step));
        if (_loops)
            JoinEnds();
        _gain = GainToLevel();
        if (_settings.Has("warm"))
        {
            _drive = _settings.Number("warm");
            _gainAfter = GainToLevel();
        }

        Limit();
        return new Clip(_clip, _loops);
    }

    static Filter[] Tone(SoundSettings settings)
    {
        var filters = new List<Filter> { new(Filter.Kind.High, settings.Number("low", 40)) };
        filters.AddRange(settings.Groups("eq").Select(band => new Filter(Filter.Kind.Bell, band[0], band[2], band[1])));
        if (settings.Has("air"))
            filters.Add(new Filter(Filter.Kind.HighShelf, 7000, 0.7, settings.Number("air")));
        return [.. filters];
    }

    /// <summary>Gives room and tone to all whole steps before a sample.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void MixUntil(int sample)
    {
        for (; _mixed + Step <= sample; _mixed += Step)
        {
            int from = _mixed % _left.Length;
            for (int i = 0; i < Step; i++)
            {
                var (left, right) = _room.Next(_sends[from + i]);
                left += _left[from + i];
                right += _right[from + i];
                for (int k = 0; k < _toneLeft.Length; k++)
                {
                    left = _toneLeft[k].Next(left);
                    right = _toneRight[k].Next(right);
                }

                (_stepLeft[i], _stepRight[i]) = ((float)left, (float)right);
            }

            foreach (float[] sounding in (ReadOnlySpan<float[]>)[_left, _right, _sends])
                Array.Clear(sounding, from, Step);
            if (_mixed < _length)
                Keep(_mixed / Step);
            for (int i = Math.Max(0, _length - _mixed); i < Step && _loops; i++)
            {
                int late = (_mixed + i - _length) % _lateLeft.Length;
                _lateLeft[late] += _stepLeft[i];
                _lateRight[late] += _stepRight[i];
            }
        }
    }

    void JoinEnds()
    {
        for (int at = 0; at < _lateLeft.Length; at += Step)
        {
            Recall(at / Step);
            for (int i = 0; i < Step && at + i < _lateLeft.Length; i++)
            {
                _stepLeft[i] += _lateLeft[at + i];
                _stepRight[i] += _lateRight[at + i];
            }

            Keep(at / Step);
        }
    }

    int CountIn(int step) => Math.Min(Step, _length - step * Step);

    void Keep(int step)
    {
        int count = CountIn(step), at = 2 * step * Step;
        float most = 1e-9f;
        for (int i = 0; i < count; i++)
            most = Math.Max(most, Math.Max(Math.Abs(_stepLeft[i]), Math.Abs(_stepRight[i])));
        float scale = short.MaxValue / most;
        for (int i = 0; i < count; i++, at += 2)
            (_clip[at], _clip[at + 1]) = ((short)MathF.Round(_stepLeft[i] * scale), (short)MathF.Round(_stepRight[i] * scale));
        _scales[step] = 1 / scale;
    }

    /// <summary>Reads a step as it is to be heard: as loud and as warm as is known by now, and returns its length.</summary>
    int Recall(int step)
    {
        int count = CountIn(step), at = 2 * step * Step;
        double gain = _gain * _scales[step];
        for (int i = 0; i < count; i++, at += 2)
            (_stepLeft[i], _stepRight[i]) = (Warm(_clip[at] * gain), Warm(_clip[at + 1] * gain));
        return count;
    }

    float Warm(double x) => (float)(_drive > 0 ? Math.Tanh(x * _drive) / _drive * _gainAfter : x);

    /// <summary>The gain that brings the sound to its loudness. The meter decides on it, so nobody has to balance by ear.</summary>
    double GainToLevel()
    {
        var meter = new LoudnessMeter();
        for (int step = 0; step < _scales.Length; step++)
        {
            int count = Recall(step);
            meter.Add(_stepLeft.AsSpan(0, count), _stepRight.AsSpan(0, count));
        }

        return Acoustics.Gain(_settings.Number("loud", -20) - (_length > 8 * Acoustics.Rate ? meter.Integrated : meter.Loudest));
    }

    /// <summary>
    /// Writes the clip. The limiter hears a loop's last half second first and its first step once more, so that the ends agree.
    /// </summary>
    void Limit()
    {
        var limiter = new PeakLimiter(Ceiling);
        var noise = new Noise(1);
        int written = -PeakLimiter.Delay;
        Array.Clear(_stepLeft);
        Array.Clear(_stepRight);
        if (_loops)
            Recall(0);
        float[] lastLeft = [.. _stepLeft], lastRight = [.. _stepRight];
        for (int step = _loops ? Math.Max(0, _scales.Length - 50) : _scales.Length; step < _scales.Length; step++)
        {
            int count = Recall(step);
            for (int i = 0; i < count; i++)
                limiter.Next(_stepLeft[i], _stepRight[i]);
        }

        for (int step = 0; step < _scales.Length; step++)
            Write(_stepLeft, _stepRight, Recall(step));
        Write(lastLeft, lastRight, Step);

        void Write(float[] left, float[] right, int count)
        {
            for (int i = 0; i < count && written < _length; i++, written++)
            {
                var (l, r) = limiter.Next(left[i], right[i]);
                if (written >= 0)
                    (_clip[2 * written], _clip[2 * written + 1]) = (Clip.Round(l, ref noise), Clip.Round(r, ref noise));
            }
        }
    }
}
