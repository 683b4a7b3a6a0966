using Engine.Synthesis;

namespace Engine.Mixing;

/// <summary>Keeps the sum of all sounds below -1.5 dB. It hears 2 ms ahead, so a peak finds its gain already lowered.</summary>
sealed class OutputLimiter
{
    const int Ahead = Acoustics.Rate / 500;
    const float Ceiling = 0.84f;      // -1.5 dB
    const float Edge = 0.88f;      // nothing passes this, whatever the limiter missed

    readonly float[] _delay = new float[Ahead * 2];
    int _at, _heldFor;
    float _held = 1, _gain = 1;

    public void Process(Span<float> stereo)
    {
        for (int i = 0; i + 1 < stereo.Length; i += 2)
        {
            float left = stereo[i], right = stereo[i + 1];
            float need = Ceiling / Math.Max(Ceiling, Math.Max(Math.Abs(left), Math.Abs(right)));
            if (need <= _held || _heldFor-- <= 0)
                (_held, _heldFor) = (need, Ahead + Ahead / 2);
            _gain += (_held - _gain) * (_held < _gain ? 0.06f : 0.0003f);
            stereo[i] = Math.Clamp(_delay[_at] * _gain, -Edge, Edge);
            stereo[i + 1] = Math.Clamp(_delay[_at + 1] * _gain, -Edge, Edge);
            (_delay[_at], _delay[_at + 1]) = (left, right);
            _at = _at + 2 == _delay.Length ? 0 : _at + 2;
        }
    }
}
