namespace Game.Clients;

/// <summary>A countdown that can be read, but not changed.</summary>
public interface IReadOnlyTimer
{
    /// <summary>How much of the time has passed: 0 at the start, 1 at the end.</summary>
    double Progress { get; }

    bool IsRunning { get; }

    double Duration { get; }

    bool IsDisposed { get; }

    TimerModification IsModified { get; }

    bool IsExpired { get; }

    double Remaining { get; }

    bool IsPaused { get; }
}
