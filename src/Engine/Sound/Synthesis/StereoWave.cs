namespace Engine.Synthesis;

/// <summary>A finished sound at full precision, as it is measured and before it is kept as a <see cref="Clip"/>.</summary>
sealed record StereoWave(float[] Left, float[] Right, bool Loops)
{
    public double Seconds => (double)Left.Length / Acoustics.Rate;
}
