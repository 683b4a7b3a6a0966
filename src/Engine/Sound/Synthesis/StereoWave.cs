namespace Engine.Synthesis;

/// <summary>A finished sound at full precision, as it is measured and before it is kept as a <see cref="Clip"/>.</summary>
/// <param name="Spare">Memory for the clip, when there is some left from making the sound.</param>
sealed record StereoWave(float[] Left, float[] Right, bool Loops, short[]? Spare = null)
{
    public double Seconds => (double)Left.Length / Acoustics.Rate;
}
