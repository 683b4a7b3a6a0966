namespace SVCore;

/// <summary>The time of the player's own clock, until the game brings a better one.</summary>
public sealed class LocalGameClock : IGameClock
{
    readonly DueActionQueue _queue = new(static () => DateTime.Now);

    public DateTime Now => DateTime.Now;

    /// <summary>Kept for the developers' windows; this clock itself stays with the device.</summary>
    public TimeSpan DebugOffset { get; private set; }

    /// <summary>Ten seconds more, so that what ends at midnight is over for sure.</summary>
    public void AddDebugDays(int days) => DebugOffset += TimeSpan.FromDays(days) + TimeSpan.FromSeconds(10);

    public void AddDebugHours(int hours) => DebugOffset += TimeSpan.FromHours(hours);

    public void ResetDebugOffset() => DebugOffset = TimeSpan.Zero;

    public IDisposable Schedule(DateTime due, Action action) => _queue.Schedule(due, action);

    public void Tick() => _queue.Tick();

    public void Clear() => _queue.Clear();
}
