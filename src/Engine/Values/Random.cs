namespace Engine;

/// <summary>The game's shared chance. Seeded once, so that a run can be repeated exactly.</summary>
public static class Random
{
    static System.Random _source = new();

    public static void Seed(int seed) => _source = new System.Random(seed);

    /// <summary>A number from 0 to 1, both ends included.</summary>
    public static float Value => (float)(_source.Next(0, 16777217) / 16777216.0);

    /// <summary>A whole number, the upper end excluded; equal ends give that number.</summary>
    public static int Range(int min, int max) => max <= min ? min : _source.Next(min, max);

    /// <summary>A number between the two, both ends included.</summary>
    public static float Range(float min, float max) => min + (max - min) * Value;
}
