namespace Engine.Synthesis;

/// <summary>Numbers that all of sound shares.</summary>
static class Acoustics
{
    public const int Rate = 48000;

    /// <summary>ln(1000): a fall of 60 dB.</summary>
    public const double Fall60 = 6.9078;

    public static double Gain(double decibels) => Math.Pow(10, decibels / 20);

    public static double Decibels(double gain) => 20 * Math.Log10(Math.Max(gain, 1e-9));
}
