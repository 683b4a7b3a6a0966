using System.Runtime.CompilerServices;

namespace Engine.Synthesis;

/// <summary>A small warm room: three diffusers, then eight delays that feed each other.</summary>
sealed class Room(double seconds)
{
    const double BrightHz = 4200;

    static readonly int[] Sizes = [1117, 1301, 1489, 1693, 1907, 2129, 2371, 2633];
    static readonly int[] Smears = [113, 229, 347];

    readonly double[][] _lines = Array.ConvertAll(Sizes, size => new double[size]);
    readonly double[][] _smears = Array.ConvertAll(Smears, size => new double[size]);
    readonly double[] _gains = Array.ConvertAll(Sizes, size => Math.Pow(10, -3 * size / (seconds * Acoustics.Rate)));
    readonly double[] _low = new double[8], _out = new double[8];
    readonly int[] _at = new int[8], _smearAt = new int[3];
    readonly double _damp = Math.Exp(-2 * Math.PI * BrightHz / Acoustics.Rate);
    Filter _cut = new(Filter.Kind.High, 220);

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public (double Left, double Right) Next(double x)
    {
        x = _cut.Next(x);
        double near = 0;
        for (int i = 0; i < 3; i++)
        {
            if (i == 2)
                near = x;
            double[] smear = _smears[i];
            int at = _smearAt[i];
            double old = smear[at], into = x + 0.6 * old;
            smear[at] = into;
            x = old - 0.6 * into;
            _smearAt[i] = at + 1 == smear.Length ? 0 : at + 1;
        }

        double sum = 0;
        for (int i = 0; i < 8; i++)
        {
            _low[i] = _lines[i][_at[i]] * (1 - _damp) + _low[i] * _damp;
            _out[i] = _low[i] * _gains[i];
            sum += _out[i];
        }

        for (int i = 0; i < 8; i++)
        {
            double[] line = _lines[i];
            int at = _at[i];
            line[at] = _out[i] - sum * 0.25 + x;      // a Householder mix: loses nothing and joins all lines
            _at[i] = at + 1 == line.Length ? 0 : at + 1;
        }

        // The walls close by, then the tail.
        return ((_out[0] - _out[2] + _out[4] - _out[6]) * 0.5 + near * 0.3, (_out[1] - _out[3] + _out[5] - _out[7]) * 0.5 + x * 0.3);
    }
}
