namespace SVCore;

/// <summary>How music and restaurant are mixed while something is going on.</summary>
public enum SoundPreset
{
    Unknown = 0,
    Normal = 1,
    Pause = 2,
    LevelEnd = 3,
    FullscreenEffect = 4,
}
