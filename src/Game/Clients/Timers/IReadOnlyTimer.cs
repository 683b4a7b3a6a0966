namespace Game.Clients;

/// <summary>A countdown as those see it who only show it.</summary>
public interface IReadOnlyTimer
{
    /// <summary>0 at the start, 1 at the end.</summary>
    double Progress { get; }

    bool IsRunning { get; }

    double Duration { get; }

    bool IsDisposed { get; }

    TimerModification IsModified { get; }

    bool IsExpired { get; }

    double Remaining { get; }

    bool IsPaused { get; }
}
