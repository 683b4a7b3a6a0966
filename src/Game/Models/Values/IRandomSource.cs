namespace Game.Models;

/// <summary>A source of chance that can be seeded, for what must come out the same again.</summary>
public interface IRandomSource
{
    /// <summary>From 0 to 1.</summary>
    double NextDouble();

    int NextInt(int min, int max);

    double NextDouble(double min, double max);
}
