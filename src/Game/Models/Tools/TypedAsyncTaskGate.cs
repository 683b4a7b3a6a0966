using Engine;

namespace Game.Models;

/// <summary>Lets one operation of its owner run at a time, for operations with a result.</summary>
public sealed class TypedAsyncTaskGate<T>(AsyncTaskGate.Mode mode)
{
    TaskCompletionSource<T>? _current;

    public bool IsBusy => _current is { Task.IsCompleted: false };

    /// <summary>The operation that runs, or ran last.</summary>
    public Task<T> CurrentTask => _current?.Task ?? throw new InvalidOperationException("No task");

    public void ThrowIfBusy()
    {
        if (IsBusy)
            throw new InvalidOperationException($"No simultaneous tasks allowed. {GetType().Name}");
    }

    /// <summary>Begins the operation within this call. When it fails, the returned task fails, and the next operation may begin.</summary>
    public Task<T> Run(Func<Task<T>> operation)
    {
        if (IsBusy && mode == AsyncTaskGate.Mode.ReturnExisting)
            return CurrentTask;
        ThrowIfBusy();
        var current = new TaskCompletionSource<T>();
        _current = current;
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
