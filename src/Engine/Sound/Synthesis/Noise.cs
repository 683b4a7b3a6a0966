namespace Engine.Synthesis;

/// <summary>Chance that is the same on every machine: one seed, one sound.</summary>
struct Noise(int seed)
{
    uint _state = (uint)seed * 2654435761u + 0x9E3779B9u | 1u;

    /// <summary>A number from 0 to 1.</summary>
    public double Next()
    {
        _state ^= _state << 13;
        _state ^= _state >> 17;
        _state ^= _state << 5;
        return _state * (1.0 / 4294967296.0);
    }

    /// <summary>A number from -1 to 1.</summary>
    public double Both() => Next() * 2 - 1;

    /// <summary>A number of about a normal distribution of deviation 1.</summary>
    public double Bell() => (Next() + Next() + Next() + Next() - 2) * 1.73;
}
