using System.Collections;

namespace SVCore;

public enum ShutterMode
{
    /// <summary>Open, or opening.</summary>
    Deactivate = 0,

    /// <summary>Over the screen, or closing over it.</summary>
    Activate = 1,
}

/// <summary>
/// Something that can cover the whole screen while the game behind it changes. The last request counts: a routine of the
/// other direction ends by itself.
/// </summary>
public interface IShutterControllerNode
{
    ShutterMode Mode { get; }

    /// <summary>How much of the screen is covered, 0 to 1.</summary>
    float Phase { get; }

    /// <summary>It stays when all others are opened.</summary>
    bool IsPersistent { get; }

    /// <summary>Opens the shutter; the routine ends when it is open.</summary>
    IEnumerator Deactivate(bool instant);

    /// <summary>Covers the screen; the routine ends when it is covered. Name the arguments at every call.</summary>
    /// <param name="autoClose">It opens together with all others; otherwise it is persistent.</param>
    IEnumerator Activate(bool instant, bool autoClose);
}
