using System.Threading;
using Engine.Synthesis;

namespace Engine.Mixing;

/// <summary>
/// One sound in the mixer. The main thread fills a free voice and starts it; from then on the audio thread owns its
/// place in the sound and frees it at its end, while the main thread only moves the wishes at the top. No locks.
/// </summary>
sealed class Voice
{
    const float Smooth = 0.25f;      // of the way a block: volume and place follow in 10 ms
    const float LayerSmooth = 0.0013f;      // 2 s
    const float HoldStep = 0.5f;      // a paused sound is silent after two blocks

    // Wishes, read by the audio thread at every block.
    public float Volume;
    public float Pan;
    public float Speed;
    public float LayerVolume;
    public bool IsHeld;

    Clip _clip = null!;
    Clip? _layer;
    int _isSounding;
    float _fadeStep;

    double _at;
    float _left, _right, _layerGain, _fade, _hold;

    /// <summary>The event that the main thread plays here; none once it let go.</summary>
    public EventDescription? Event { get; set; }

    /// <summary>A number that tells the sound that plays now from those that had this voice before.</summary>
    public int Turn { get; private set; }

    public int Bus { get; private set; }

    public bool IsFree => Volatile.Read(ref _isSounding) == 0;

    /// <summary>Begins to play a clip.</summary>
    /// <param name="layer">A loop that runs in step with the first and is heard by <see cref="LayerVolume"/>.</param>
    /// <param name="from">The sample to begin at.</param>
    /// <param name="soft">Whether it comes up in a few milliseconds, for what does not begin with silence.</param>
    public void Start(Clip clip, Clip? layer, int bus, int from, bool soft)
    {
        Turn++;
        _clip = clip;
        _layer = layer;
        Bus = bus;
        _at = from;
        (_left, _right) = soft ? (0, 0) : Sides;
        _fade = 1;
        _fadeStep = 0;
        _hold = 1;
        _layerGain = LayerVolume;
        Volatile.Write(ref _isSounding, 1);
    }

    public void FadeOut(float seconds) =>
        Volatile.Write(ref _fadeStep, Mixer.Block / (Math.Max(0.005f, seconds) * Acoustics.Rate));

    /// <summary>Adds the next samples to a bus. Audio thread only.</summary>
    public void Mix(Span<float> bus)
    {
        float fadeStep = Volatile.Read(ref _fadeStep), fade = Math.Max(0, _fade - fadeStep);
        float hold = Math.Clamp(_hold + (IsHeld ? -HoldStep : HoldStep), 0, 1);
        if (hold == 0 && _hold == 0)
        {
            if (fadeStep > 0)
                Volatile.Write(ref _isSounding, 0);
            return;
        }

        var (left, right) = Sides;
        left = _left + (left - _left) * Smooth;
        right = _right + (right - _right) * Smooth;

        var from = new Vector2(_left, _right) * _fade * _hold;
        var step = (new Vector2(left, right) * fade * hold - from) / (bus.Length / 2);
        double start = _at;
        float speed = Speed;      // the main thread may change it meanwhile
        bool goesOn = Add(_clip, bus, ref _at, speed, from, step);
        if (_layer != null && _layer.Length > 0)
        {
            _layerGain += (LayerVolume - _layerGain) * LayerSmooth;
            double at = start % _layer.Length;
            Add(_layer, bus, ref at, speed, from * _layerGain, step * _layerGain);
        }

        _left = left;
        _right = right;
        _fade = fade;
        _hold = hold;
        if (!goesOn || fade == 0)
            Volatile.Write(ref _isSounding, 0);
    }

    (float Left, float Right) Sides => (Volume * Math.Min(1, 1 - Pan), Volume * Math.Min(1, 1 + Pan));

    static bool Add(Clip clip, Span<float> bus, ref double at, float speed, Vector2 gain, Vector2 step)
    {
        for (int done = 0; done < bus.Length;)
        {
            int left = (int)Math.Min((bus.Length - done) / 2, Math.Ceiling((clip.Length - at) / speed));
            if (left <= 0)
            {
                if (!clip.Loops)
                    return false;
                at -= clip.Length;
                continue;
            }

            var part = bus.Slice(done, left * 2);
            if (speed == 1 && at == (int)at)
                AddPlain(clip.Samples.AsSpan((int)at * 2, part.Length), part, gain, step);
            else
                AddBent(clip, at, speed, part, gain, step);
            at += left * (double)speed;
            gain += step * left;
            done += part.Length;
        }

        return true;
    }

    static void AddPlain(ReadOnlySpan<short> samples, Span<float> bus, Vector2 gain, Vector2 step)
    {
        gain /= 32768;
        step /= 32768;
        for (int i = 0; i + 1 < bus.Length && i + 1 < samples.Length; i += 2)
        {
            bus[i] += samples[i] * gain.X;
            bus[i + 1] += samples[i + 1] * gain.Y;
            gain += step;
        }
    }

    /// <summary>Adds samples faster or slower than they were made, with straight lines between them.</summary>
    static void AddBent(Clip clip, double at, float speed, Span<float> bus, Vector2 gain, Vector2 step)
    {
        short[] samples = clip.Samples;
        for (int i = 0; i < bus.Length; i += 2, at += speed)
        {
            int here = Math.Min((int)at, clip.Length - 1) * 2, next = here + 2 < samples.Length ? here + 2 : clip.Loops ? 0 : here;
            float part = (float)(at - (int)at) / 32768, rest = 1f / 32768 - part;
            bus[i] += (samples[here] * rest + samples[next] * part) * gain.X;
            bus[i + 1] += (samples[here + 1] * rest + samples[next + 1] * part) * gain.Y;
            gain += step;
        }
    }
}
