namespace Engine;

/// <summary>How a call on a sound event ended. Nothing that goes wrong with a sound stops the game.</summary>
public enum SoundResult
{
    Ok = 0,

    /// <summary>The instance was never created, or it was released and has ended.</summary>
    InvalidInstance = 1,

    /// <summary>The event has no parameter of that name or id.</summary>
    UnknownParameter = 2,
}
