namespace Varnholt.Tools;

/// <summary>How a <see cref="PhaseTimeController"/> plays.</summary>
public enum PhaseControllerWorkMode
{
    Once = 0,
    /// <summary>The phase runs forth and back, once.</summary>
    OnceBack = 1,
    Looped = 2,
    /// <summary>The phase runs forth and back, again and again.</summary>
    LoopedBack = 3,
}
