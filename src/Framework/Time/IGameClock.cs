namespace SVCore;

/// <summary>The date and time of the game. It also calls actions at a given time.</summary>
public interface IGameClock
{
    /// <summary>Calls the action in the first frame at or after the given time, unless the handle is disposed before.</summary>
    IDisposable Schedule(DateTime due, Action action);

    void AddDebugDays(int days);

    TimeSpan DebugOffset { get; }

    void ResetDebugOffset();

    void AddDebugHours(int hours);

    /// <summary>Forgets all scheduled actions.</summary>
    void Clear();

    /// <summary>Calls the actions whose time has come.</summary>
    void Tick();

    DateTime Now { get; }

    /// <summary>Calls the action again and again, with this period between two calls. An action that fails is not called again.</summary>
    IDisposable SchedulePeriodic(TimeSpan period, Action action) => new PeriodicAction(this, period, action);
}
