namespace SVCore;

[Flags]
public enum ScheduledTaskFlags
{
    None = 0,

    /// <summary>Nobody can click anything while jobs before this one run.</summary>
    BlockInputUntilExecution = 1,

    /// <summary>The job itself waits for the player.</summary>
    RequiresInput = 2,
}

/// <summary>What presents something to the player waits here for its turn.</summary>
public interface IGameScheduler
{
    void RemoveBlocker(object blocker);

    /// <summary>No job begins while there is a blocker.</summary>
    void AddBlocker(object blocker);

    /// <summary>Drops all that wait, and all blockers. What runs goes on.</summary>
    void Clear();

    /// <summary>Disposing what is returned takes the job out, unless it has begun.</summary>
    /// <param name="order">The lowest is first; equal ones keep their order.</param>
    IDisposable Schedule(Func<Task> job, int order, ScheduledTaskFlags flags = ScheduledTaskFlags.None);

    /// <summary>A job runs or waits.</summary>
    bool IsBusy { get; }

    /// <summary>A job of exactly this order waits.</summary>
    bool HasOrder(int order);
}
