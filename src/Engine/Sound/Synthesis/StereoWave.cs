namespace Engine.Synthesis;

/// <summary>A sound as it is measured.</summary>
sealed record StereoWave(float[] Left, float[] Right, bool Loops)
{
    public double Seconds => (double)Left.Length / Acoustics.Rate;

    public static StereoWave Of(Clip clip)
    {
        var wave = new StereoWave(new float[clip.Length], new float[clip.Length], clip.Loops);
        for (int i = 0; i < clip.Length; i++)
            (wave.Left[i], wave.Right[i]) = (clip.Samples[2 * i] / 32767f, clip.Samples[2 * i + 1] / 32767f);
        return wave;
    }
}
