using System.Collections.Concurrent;
using System.Threading;

namespace Engine;

/// <summary>
/// The one thread that touches scene objects. Tasks resume on it, and other threads post work to it,
/// which runs in the next update.
/// </summary>
public sealed class MainThread : SynchronizationContext
{
    static MainThread _instance = new();   // another one after every reset
    static readonly ConcurrentQueue<(SendOrPostCallback Call, object? State)> _posted = new();
    static int _id;

    public static bool IsCurrent => Environment.CurrentManagedThreadId == _id;

    public static void Post(Action action) => _posted.Enqueue((static a => ((Action)a!)(), action));

    /// <summary>Runs an action: at once when called on the main thread or without one, else in the next update.</summary>
    public static void Run(Action action)
    {
        if (_id == 0 || IsCurrent)
            action();
        else
            Post(action);
    }

    /// <summary>
    /// Posts work for the next update. A task that began before the last reset does not go on: what it worked for is gone.
    /// </summary>
    public override void Post(SendOrPostCallback d, object? state)
    {
        if (this == _instance)
            _posted.Enqueue((d, state));
    }

    public override void Send(SendOrPostCallback d, object? state)
    {
        if (IsCurrent)
            d(state);
        else
            throw new NotSupportedException("Waiting for the main thread can block the game; post the work instead.");
    }

    public override SynchronizationContext CreateCopy() => this;

    /// <summary>Makes the calling thread the main thread.</summary>
    public static void Enter()
    {
        _id = Environment.CurrentManagedThreadId;
        if (Current != _instance)
            SetSynchronizationContext(_instance);
    }

    internal static void RunPosted()
    {
        // Work posted meanwhile waits for the next update, or a loop of posts would hold the frame.
        for (var left = _posted.Count; left > 0 && _posted.TryDequeue(out var work); left--)
        {
            try
            {
                work.Call(work.State);
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
        }
    }

    internal static void Reset()
    {
        _instance = new();
        _posted.Clear();
        if (Current is MainThread)
            SetSynchronizationContext(_instance);
    }
}
