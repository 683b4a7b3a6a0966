using Engine.Synthesis;

namespace Engine.Mixing;

/// <summary>A bus of the mixer: its volume, how far it steps back for other sounds, and a low-pass.</summary>
sealed class BusStrip
{
    /// <summary>The frequency in Hertz from which on a low-pass is none.</summary>
    public const float Open = 20000;

    const float VolumeSmooth = 0.13f;      // of the way a block: 20 ms
    const float DuckDown = 0.086f;      // 30 ms
    const float FadeDown = 0.026f;      // 100 ms, for what leaves altogether
    const float DuckUp = 0.0077f;      // 350 ms

    readonly float[] _samples = new float[Mixer.Block * 2];
    Filter _left, _right;
    float _volume = 1, _duck = 1, _cutoff = Open, _muffled;

    // Wishes of the main thread.
    public float Volume = 1;
    public float Duck = 1;
    public float Cutoff = Open;

    public Span<float> Samples => _samples;

    public void Clear() => Array.Clear(_samples);

    /// <summary>Adds what the bus collected to the bus above it, or to the output.</summary>
    public void AddTo(Span<float> above)
    {
        float before = _volume * _duck;
        _volume += (Volume - _volume) * VolumeSmooth;
        _duck += (Duck - _duck) * (Duck > _duck ? DuckUp : Duck < 0.1f ? FadeDown : DuckDown);
        Muffle();
        float gain = before, step = (_volume * _duck - before) / Mixer.Block;
        for (int i = 0; i + 1 < above.Length && i + 1 < _samples.Length; i += 2)
        {
            above[i] += _samples[i] * gain;
            above[i + 1] += _samples[i + 1] * gain;
            gain += step;
        }
    }

    /// <summary>Lets the low-pass come in or leave over one block, for a filter that starts amid a sound clicks.</summary>
    void Muffle()
    {
        float wanted = Cutoff < Open || _cutoff < Open * 0.98f ? 1 : 0;
        if (_muffled == 0 && wanted == 0)
            return;
        _cutoff *= MathF.Pow(Cutoff / _cutoff, VolumeSmooth);
        _left.Tune(Filter.Kind.Low, _cutoff);
        _right.Tune(Filter.Kind.Low, _cutoff);
        float step = (wanted - _muffled) / Mixer.Block;
        for (int i = 0; i < _samples.Length; i += 2)
        {
            _samples[i] += ((float)_left.Next(_samples[i]) - _samples[i]) * _muffled;
            _samples[i + 1] += ((float)_right.Next(_samples[i + 1]) - _samples[i + 1]) * _muffled;
            _muffled += step;
        }

        _muffled = wanted;
    }
}
