using System.Collections;
using Engine;

namespace SVCore;

/// <summary>
/// A routine for a manager that may lose interest in it: a failure ends the part that failed and not its manager, and once it
/// is stopped, nothing that it has called goes on either.
/// </summary>
sealed class GuardedRoutine
{
    readonly Stack<IEnumerator> _calls = new();
    Routine? _running;
    bool _isStopped;

    public GuardedRoutine(IEnumerator steps) => _calls.Push(steps);

    /// <summary>Makes the first step at once.</summary>
    /// <returns>What the manager yields to wait for the end; nothing when that is reached.</returns>
    public Routine? Start(Behaviour host)
    {
        var running = host.Run(Steps());
        return running.IsRunning ? _running = running : null;
    }

    public void Stop()
    {
        _isStopped = true;   // its own first step may be what stops it
        _running?.Stop();
    }

    IEnumerator Steps()
    {
        try
        {
            while (!_isStopped && _calls.TryPeek(out var steps))
            {
                if (!TryStep(steps, out var wait))
                    End(_calls.Pop());
                else if (wait is Task task)
                    _calls.Push(task.ToRoutine());
                else if (wait is IEnumerator called)
                    _calls.Push(called);
                else if (!_isStopped && wait is not Routine { IsRunning: false })
                    yield return wait;
            }
        }
        finally
        {
            while (_calls.TryPop(out var steps))
                End(steps);
        }
    }

    static bool TryStep(IEnumerator steps, out object? wait)
    {
        wait = null;
        try
        {
            if (!steps.MoveNext())
                return false;
            wait = steps.Current;
            return true;
        }
        catch (Exception error)
        {
            CoreHub.Log(error);
            return false;
        }
    }

    static void End(IEnumerator steps)
    {
        try
        {
            (steps as IDisposable)?.Dispose();
        }
        catch (Exception error)
        {
            CoreHub.Log(error);
        }
    }
}
