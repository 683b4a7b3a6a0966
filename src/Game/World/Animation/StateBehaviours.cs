using Engine;

namespace Game.World;

/// <summary>Switches the animated object off when this state begins.</summary>
public sealed class DisableOnStateEnter : StateBehaviour
{
    protected override void OnStateEnter(Animator animator, AnimatorStateInfo info, int layer) => animator.SceneObject.SetActive(false);
}

/// <summary>Lets a state begin somewhere in the middle.</summary>
public abstract class TransitionOffset : StateBehaviour
{
    const float Beginning = 0.001f;   // of the state

    /// <summary>Where the state begins, as a part of it.</summary>
    protected abstract float GetOffset(Animator animator);

    protected override void OnStateEnter(Animator animator, AnimatorStateInfo info, int layer)
    {
        if (info.NormalizedTime > Beginning)
            return;
        var offset = GetOffset(animator);
        if (!animator.IsInTransition(layer))
        {
            animator.Play(info.Hash, layer, offset);
            return;
        }
        var transition = animator.GetTransition(layer);
        animator.CrossFade(info.Hash, transition.Seconds, layer, offset, transition.NormalizedTime);
    }
}

/// <summary>Lets a state begin where a parameter of the animator says.</summary>
public sealed class ControlTransitionOffsetByParameter : TransitionOffset
{
    public string ParameterName = "";

    protected override float GetOffset(Animator animator) => animator.GetFloat(ParameterName);
}

/// <summary>Lets a state begin anywhere between two points of it.</summary>
public sealed class RandomizeTransitionOffset : TransitionOffset
{
    const float Least = 0.001f;   // less would count as a new beginning

    /// <summary>The earliest beginning, as a part of the state.</summary>
    public float Min;

    /// <summary>The latest beginning, as a part of the state.</summary>
    public float Max = 1;

    protected override float GetOffset(Animator animator) => Engine.Random.Range(Math.Max(Min, Least), Max);
}
