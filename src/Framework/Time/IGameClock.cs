namespace SVCore;

/// <summary>What time it is for the game, and who wants to be called when.</summary>
public interface IGameClock
{
    /// <summary>Calls the action in the first frame at or after that time, unless the handle is disposed before.</summary>
    IDisposable Schedule(DateTime due, Action action);

    void AddDebugDays(int days);

    TimeSpan DebugOffset { get; }

    void ResetDebugOffset();

    void AddDebugHours(int hours);

    /// <summary>Forgets everything that is scheduled.</summary>
    void Clear();

    /// <summary>Calls what is due.</summary>
    void Tick();

    DateTime Now { get; }

    /// <summary>Calls the action again and again, a period after each call. One that fails is not called again.</summary>
    IDisposable SchedulePeriodic(TimeSpan period, Action action) => new PeriodicAction(this, period, action);
}
