namespace Engine;

/// <summary>Keeps volumes that code worked out wrongly from silencing the mixer for good, or from hurting ears.</summary>
static class Loudness
{
    const float Most = 4;

    /// <summary>Limits a volume to four times as loud as authored; what is no number is silence.</summary>
    public static float Sane(float volume) => volume > 0 ? Math.Min(volume, Most) : 0;
}
