using System.Collections;
using Engine;

namespace SVCore;

/// <summary>
/// A routine that others wait for. A failure ends only the part that has failed, and stopping the routine also stops everything that it has
/// called.
/// </summary>
sealed class GuardedRoutine
{
    readonly Stack<IEnumerator> _calls = new();
    Routine? _running;
    bool _isStopped;

    public GuardedRoutine(IEnumerator steps) => _calls.Push(steps);

    /// <summary>Makes the first step at once.</summary>
    /// <returns>The routine to wait for; null when it has ended already.</returns>
    public Routine? Start(Behaviour host)
    {
        var running = host.Run(Steps());
        if (!running.IsRunning)
            return null;
        _running = running;
        return running;
    }

    public void Stop()
    {
        _isStopped = true;   // needed when the first step of the routine stops it, before it is known as running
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
