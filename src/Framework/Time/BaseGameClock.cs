namespace SVCore;

/// <summary>What the clocks of the game share: they differ in what time they show, and where developers' days are kept.</summary>
public abstract class BaseGameClock : IGameClock
{
    readonly DueActionQueue _queue;

    protected BaseGameClock() => _queue = new(() => Now);

    public abstract DateTime Now { get; }

    /// <summary>Kept for the developers' windows; the time itself does not follow it.</summary>
    public abstract TimeSpan DebugOffset { get; protected set; }

    /// <summary>Ten seconds more, so that what ends at midnight is over for sure.</summary>
    public void AddDebugDays(int days) => DebugOffset += TimeSpan.FromDays(days) + TimeSpan.FromSeconds(10);

    public void AddDebugHours(int hours) => DebugOffset += TimeSpan.FromHours(hours);

    public void ResetDebugOffset() => DebugOffset = TimeSpan.Zero;

    public IDisposable Schedule(DateTime due, Action action) => _queue.Schedule(due, action);

    public void Tick() => _queue.Tick();

    public void Clear() => _queue.Clear();
}
