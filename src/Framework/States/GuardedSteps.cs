using System.Collections;
using Engine;

namespace SVCore;

/// <summary>
/// Steps a routine for a manager that may lose interest in it: a failure ends the routine and not its manager.
/// </summary>
static class GuardedSteps
{
    /// <summary>Makes one step. False when the routine is over.</summary>
    /// <param name="host">Runs what the routine calls.</param>
    /// <param name="wait">What to yield until the next step.</param>
    public static bool TryStep(IEnumerator steps, Behaviour host, out object? wait)
    {
        wait = null;
        try
        {
            if (!steps.MoveNext()) return false;
            var called = steps.Current is Task task ? task.ToRoutine() : steps.Current as IEnumerator;
            wait = called != null ? host.Run(RunToEnd(called, host)) : steps.Current;
            return true;
        }
        catch (Exception error)
        {
            CoreHub.Log(error);
            return false;
        }
    }

    /// <summary>A wait that was over at once: the next step can follow in the same frame.</summary>
    public static bool IsOver(object? wait) => wait is Routine { IsRunning: false };

    static IEnumerator RunToEnd(IEnumerator steps, Behaviour host)
    {
        while (TryStep(steps, host, out var wait))
            if (!IsOver(wait)) yield return wait;
    }
}
