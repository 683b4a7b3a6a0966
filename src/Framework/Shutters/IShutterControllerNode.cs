using System.Collections;

namespace SVCore;

public enum ShutterMode
{
    /// <summary>The blind is open, or opens.</summary>
    Deactivate = 0,

    /// <summary>The blind covers the screen, or closes.</summary>
    Activate = 1,
}

/// <summary>
/// A blind, which covers the whole screen while the game behind it changes. The last request counts: opening ends when the blind shall
/// close, and the other way round.
/// </summary>
public interface IShutterControllerNode
{
    ShutterMode Mode { get; }

    /// <summary>How much of the screen is covered, from 0 to 1.</summary>
    float Phase { get; }

    /// <summary>True when the blind stays closed while all others are opened.</summary>
    bool IsPersistent { get; }

    /// <summary>Opens the blind. The routine ends when it is open.</summary>
    IEnumerator Deactivate(bool instant);

    /// <summary>Closes the blind. The routine ends when it covers the screen. Name the arguments at every call.</summary>
    /// <param name="autoClose">Lets the blind open together with all others. Otherwise it is persistent.</param>
    IEnumerator Activate(bool instant, bool autoClose);
}
