using SVCore;

namespace Game.Ui;

/// <summary>
/// Puts what opens by itself over the main menu into a queue. Keep the handle in the bag that ends with the window: then nothing that
/// still waits opens over another window.
/// </summary>
public static class WidgetPriority
{
    const int OrdersPerSlot = 100;   // tasks that use the bare number of their slot come before all slots but the first

    public static int ToOrder(this WindowPriority slot) => (int)slot * OrdersPerSlot;

    /// <returns>A handle that drops the task when it is disposed before its turn.</returns>
    public static IDisposable Schedule(this IGameScheduler scheduler, Func<Task> task, WindowPriority slot, ScheduledTaskFlags flags) =>
        scheduler.Schedule(task, slot.ToOrder(), flags);

    /// <summary>True while a task of this slot waits for its turn. A task that is running does not count.</summary>
    public static bool IsScheduled(this IGameScheduler scheduler, WindowPriority slot) => scheduler.HasOrder(slot.ToOrder());
}
