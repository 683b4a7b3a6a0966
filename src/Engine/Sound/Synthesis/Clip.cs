using System.Runtime.CompilerServices;

namespace Engine.Synthesis;

/// <summary>A sound as the mixer plays it: 16 bit, left and right in turn, which halves the memory of a piece of music.</summary>
sealed record Clip(short[] Samples, bool Loops)
{
    public int Length => Samples.Length / 2;

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static Clip From(StereoWave wave)
    {
        short[] samples = wave.Spare ?? new short[wave.Left.Length * 2];
        var noise = new Noise(1);
        for (int i = 0; i < wave.Left.Length; i++)
        {
            samples[2 * i] = Round(wave.Left[i], ref noise);
            samples[2 * i + 1] = Round(wave.Right[i], ref noise);
        }

        return new Clip(samples, wave.Loops);
    }

    /// <summary>A little noise hides the steps. Silence stays silent.</summary>
    static short Round(float x, ref Noise noise) =>
        x == 0 ? (short)0 : (short)Math.Clamp(Math.Round(x * 32767 + (noise.Next() - noise.Next()) * 0.5), -32768, 32767);
}
