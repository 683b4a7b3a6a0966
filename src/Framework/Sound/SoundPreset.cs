namespace SVCore;

/// <summary>How loud music and restaurant are while something special is going on.</summary>
public enum SoundPreset
{
    Unknown = 0,
    Normal = 1,
    Pause = 2,
    LevelEnd = 3,
    FullscreenEffect = 4,
}
