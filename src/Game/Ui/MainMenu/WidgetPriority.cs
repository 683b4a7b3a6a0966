using SVCore;

namespace Game.Ui;

/// <summary>
/// The queue of what opens by itself over the main menu. Keep the handle in the bag that ends with the window: then nothing that
/// still waits opens over another one.
/// </summary>
public static class WidgetPriority
{
    /// <summary>Room for what has to come before all slots but the first: that uses the bare number of its slot.</summary>
    const int OrdersPerSlot = 100;

    public static int ToOrder(this WindowPriority slot) => (int)slot * OrdersPerSlot;

    /// <returns>Disposed before its turn, the task never runs.</returns>
    public static IDisposable Schedule(this IGameScheduler scheduler, Func<Task> task, WindowPriority slot, ScheduledTaskFlags flags) =>
        scheduler.Schedule(task, slot.ToOrder(), flags);

    /// <summary>A task of this slot waits. One that runs does not count.</summary>
    public static bool IsScheduled(this IGameScheduler scheduler, WindowPriority slot) => scheduler.HasOrder(slot.ToOrder());
}
