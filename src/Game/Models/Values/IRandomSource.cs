namespace Game.Models;

/// <summary>Random numbers that can be seeded, for results that must be the same again.</summary>
public interface IRandomSource
{
    /// <summary>Draws a number from 0 to 1.</summary>
    double NextDouble();

    int NextInt(int min, int max);

    double NextDouble(double min, double max);
}
