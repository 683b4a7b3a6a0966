namespace SVCore;

/// <summary>How a hint comes and goes.</summary>
public enum FloatingAnimateModes
{
    /// <summary>The hint's animator moves it. A hint without an animator fades.</summary>
    Animator = 0,

    /// <summary>The hint fades in and out.</summary>
    Fader = 1,

    /// <summary>The code that has asked for the hint moves it.</summary>
    Custom = 2,
}
