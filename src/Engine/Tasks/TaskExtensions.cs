using System.Threading;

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
