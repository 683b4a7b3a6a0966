namespace Varnholt.Tools;

/// <summary>How much a message matters. A log group lets through what is at least at its own level.</summary>
public enum AlertLevel : byte
{
    Notify = 0,
    Warning = 1,
    Error = 2,
    FatalError = 3,
    /// <summary>The level of a group that writes nothing.</summary>
    Silence = 4,
}
