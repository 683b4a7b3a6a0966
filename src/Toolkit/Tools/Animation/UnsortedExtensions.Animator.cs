using Engine;

namespace Varnholt.Tools;

// Asks and prepares animators.
public static partial class UnsortedExtensions
{
    /// <summary>
    /// Whether the animator plays. It does not when a state that does not loop has come to its end; one without length plays for ever.
    /// </summary>
    public static bool IsPlaying(this Animator animator, int layer = 0)
    {
        if (animator.IsInTransition(layer))
            return true;
        var state = animator.GetCurrentState(layer);
        return state.Loops || state.Length <= 0 || state.NormalizedTime < 1;
    }

    public static bool HasParameter(this Animator animator, int nameHash)
    {
        var parameters = animator.Parameters;
        for (int i = 0; i < parameters.Count; i++)
        {
            if (parameters[i].Hash == nameHash)
                return true;
        }
        return false;
    }

    public static bool HasParameter(this Animator animator, string name)
    {
        var parameters = animator.Parameters;
        for (int i = 0; i < parameters.Count; i++)
        {
            if (parameters[i].Name == name)
                return true;
        }
        return false;
    }

    /// <summary>Forgets what was triggered and not yet used. An animator that does not run keeps its triggers.</summary>
    public static void ResetAllTriggers(this Animator? animator)
    {
        if (!animator.IsAlive() || !animator.IsActiveAndEnabled)
            return;
        var parameters = animator.Parameters;
        for (int i = 0; i < parameters.Count; i++)
        {
            if (parameters[i].Type == ParameterType.Trigger)
                animator.ResetTrigger(parameters[i].Hash);
        }
    }
}
