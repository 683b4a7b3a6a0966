namespace SVCore;

/// <summary>Who moves a hint while it comes and goes.</summary>
public enum FloatingAnimateModes
{
    /// <summary>Its animator, or the fader when it has none.</summary>
    Animator = 0,

    /// <summary>Its transparency.</summary>
    Fader = 1,

    /// <summary>Whoever asked for it.</summary>
    Custom = 2,
}
