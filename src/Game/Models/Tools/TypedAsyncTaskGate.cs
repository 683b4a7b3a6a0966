using Engine;

namespace Game.Models;

/// <summary>As <see cref="AsyncTaskGate"/>, for operations with a result.</summary>
public sealed class TypedAsyncTaskGate<T>(AsyncTaskGate.Mode mode)
{
    TaskCompletionSource<T>? _current;

    public bool IsBusy => _current is { Task.IsCompleted: false };

    /// <summary>The one that runs, or ran last.</summary>
    public Task<T> CurrentTask => _current?.Task ?? throw new InvalidOperationException("No task");

    public void ThrowIfBusy()
    {
        if (IsBusy)
            throw new InvalidOperationException($"No simultaneous tasks allowed. {GetType().Name}");
    }

    /// <summary>Begins the operation within the call. Its failure is that of the returned task, and leaves the gate open.</summary>
    public Task<T> Run(Func<Task<T>> operation)
    {
        if (IsBusy && mode == AsyncTaskGate.Mode.ReturnExisting)
            return CurrentTask;
        ThrowIfBusy();
        var current = _current = new();
        Complete(current, operation).Forget();
        return current.Task;
    }

    static async Task Complete(TaskCompletionSource<T> source, Func<Task<T>> operation)
    {
        try
        {
            source.SetResult(await operation());
        }
        catch (OperationCanceledException cancelled)
        {
            source.SetCanceled(cancelled.CancellationToken);
        }
        catch (Exception error)
        {
            source.SetException(error);
        }
    }
}
