using Engine;

namespace Varnholt.Tools;

public static class BehaviourExtensions
{
    /// <summary>Stops the routine, when there is one, and forgets it.</summary>
    public static void StopAndClearRoutine(this Behaviour behaviour, ref Routine? routine)
    {
        routine?.Stop();
        routine = null;
    }
}
