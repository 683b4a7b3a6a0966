namespace SVCore;

[Flags]
public enum ScheduledTaskFlags
{
    None = 0,

    /// <summary>The player cannot click anything while jobs before this one run.</summary>
    BlockInputUntilExecution = 1,

    /// <summary>The job waits for the player, so that the input is not locked while it runs.</summary>
    RequiresInput = 2,
}

/// <summary>The queue of everything that opens by itself, so that the player sees one thing at a time.</summary>
public interface IGameScheduler
{
    void RemoveBlocker(object blocker);

    /// <summary>No job begins while there is a blocker.</summary>
    void AddBlocker(object blocker);

    /// <summary>Drops all waiting jobs and all blockers. The job that runs goes on.</summary>
    void Clear();

    /// <param name="order">Jobs with a lower order run first. Those of the same order run as they came.</param>
    /// <returns>Disposing it takes the job out, unless it has begun.</returns>
    IDisposable Schedule(Func<Task> job, int order, ScheduledTaskFlags flags = ScheduledTaskFlags.None);

    /// <summary>True while a job runs or waits.</summary>
    bool IsBusy { get; }

    /// <summary>True while a job with exactly this order waits.</summary>
    bool HasOrder(int order);
}
