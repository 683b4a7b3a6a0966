using System.Collections;
using System.Runtime.ExceptionServices;

namespace Engine;

public static class TaskExtensions
{
    /// <summary>Lets a task run by itself. Its failure is logged; being cancelled is none.</summary>
    public static async void Forget(this Task task)
    {
        try
        {
            await task;
        }
        catch (OperationCanceledException)
        {
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
    }

    /// <summary>Makes a routine of a task: it ends with the task, and fails with it. A task that was cancelled only ends.</summary>
    public static IEnumerator ToRoutine(this Task task)
    {
        while (!task.IsCompleted)
            yield return null;
        if (task.Exception is { } error)
            ExceptionDispatchInfo.Throw(error.InnerException ?? error);
    }

    /// <summary>Waits for a task; one that was cancelled counts as ended.</summary>
    public static async Task IgnoringCancellation(this Task task)
    {
        try
        {
            await task;
        }
        catch (OperationCanceledException)
        {
        }
    }
}
