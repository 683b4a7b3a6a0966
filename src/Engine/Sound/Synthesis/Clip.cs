namespace Engine.Synthesis;

/// <summary>A sound as the mixer plays it: 16 bit, left and right in turn, which halves the memory of a piece of music.</summary>
sealed record Clip(short[] Samples, bool Loops)
{
    public int Length => Samples.Length / 2;

    /// <summary>Rounds a sample to 16 bits. A little noise hides the steps. Silence stays silent.</summary>
    public static short Round(float x, ref Noise noise) =>
        x == 0 ? (short)0 : (short)Math.Clamp(Math.Round(x * 32767 + (noise.Next() - noise.Next()) * 0.5), -32768, 32767);
}
