namespace Varnholt.Tools;

/// <summary>The clock that a <see cref="PhaseTimeController"/> runs on.</summary>
public enum PhaseControllerTimerMode
{
    /// <summary>Real time, read live, also within one frame.</summary>
    RealTime = 0,
    ScaledTime = 1,
    UnscaledTime = 2,
}
