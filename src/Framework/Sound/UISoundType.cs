namespace SVCore;

/// <summary>The sounds of the interface.</summary>
public enum UISoundType
{
    DefaultBtn = 0,
    TabSelect = 1,
    MouseClick = 2,
    WindowClose = 3,
    WindowOpen = 4,
    Upgrade = 6,
    Get = 7,
    Pay = 8,

    /// <summary>A button may not answer yet.</summary>
    TooEarly = 9,

    ParticleBegin = 100,
    ParticleMove = 101,
    ParticleEnd = 102,
}
