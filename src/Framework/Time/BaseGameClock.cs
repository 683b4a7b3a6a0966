namespace SVCore;

/// <summary>
/// The base of the game's clocks. Derived clocks have a time of their own, and remember how far developers have moved it.
/// </summary>
public abstract class BaseGameClock : IGameClock
{
    readonly DueActionQueue _queue;

    protected BaseGameClock() => _queue = new(() => Now);

    public abstract DateTime Now { get; }

    /// <summary>How far developers have moved the time. It is up to the derived clock whether <see cref="Now"/> follows.</summary>
    public abstract TimeSpan DebugOffset { get; protected set; }

    /// <summary>Moves the time by days and ten seconds, so that events which end at midnight are over.</summary>
    public void AddDebugDays(int days) => DebugOffset += TimeSpan.FromDays(days) + TimeSpan.FromSeconds(10);

    public void AddDebugHours(int hours) => DebugOffset += TimeSpan.FromHours(hours);

    public void ResetDebugOffset() => DebugOffset = TimeSpan.Zero;

    public IDisposable Schedule(DateTime due, Action action) => _queue.Schedule(due, action);

    public void Tick() => _queue.Tick();

    public void Clear() => _queue.Clear();
}
