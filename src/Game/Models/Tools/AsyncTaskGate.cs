using System.Reactive;

namespace Game.Models;

/// <summary>Lets one operation of its owner run at a time.</summary>
public sealed class AsyncTaskGate(AsyncTaskGate.Mode mode)
{
    /// <summary>What happens when an operation is asked for while another one runs.</summary>
    public enum Mode
    {
        Exception = 0,

        /// <summary>The caller gets the task of the operation that runs. His own is not begun.</summary>
        ReturnExisting = 1,
    }

    readonly TypedAsyncTaskGate<Unit> _gate = new(mode);

    public bool IsBusy => _gate.IsBusy;

    /// <inheritdoc cref="TypedAsyncTaskGate{T}.CurrentTask"/>
    public Task CurrentTask => _gate.CurrentTask;

    public void ThrowIfBusy() => _gate.ThrowIfBusy();

    /// <inheritdoc cref="TypedAsyncTaskGate{T}.Run"/>
    public Task Run(Func<Task> operation) => _gate.Run(async () =>
    {
        await operation();
        return Unit.Default;
    });
}
