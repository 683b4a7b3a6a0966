using Game.Models;

namespace Game.Events;

/// <summary>
/// Chance that comes out the same on every device. It is seeded anew before each draw, from what the draw is for, so that no draw
/// depends on an earlier one.
/// </summary>
public sealed class XorShiftRandom : IRandomSource
{
    const uint UsualSeed = 548787455;

    uint _x, _y, _z, _w;

    public XorShiftRandom(uint seed = UsualSeed) => Reseed(seed);

    /// <param name="seed">0 stands for the usual seed.</param>
    public void Reseed(uint seed)
    {
        _x = seed == 0 ? UsualSeed : seed;
        _y = 362436069;
        _z = 521288629;
        _w = 88675123;
    }

    public double NextDouble()
    {
        var t = _x ^ (_x << 11);
        _x = _y;
        _y = _z;
        _z = _w;
        _w ^= (_w >> 19) ^ t ^ (t >> 8);
        return _w / (double)uint.MaxValue;
    }

    /// <summary>Draws a whole number below the maximum. The highest of these comes as good as never.</summary>
    public int NextInt(int min, int max) => (int)(min + NextDouble() * ((double)max - min - 1));

    public double NextDouble(double min, double max) => min + NextDouble() * (max - min);
}
