/*
 * Turns state callbacks into two events: entering raises the start event, and the base class
 * decides when Finish raises the other.
 */
using Engine;

namespace Varnholt.Tools;

/// <summary>Tells when the state that it sits on starts and when it is over.</summary>
public sealed class AnimationDetectorBehaviour : TaggedDetector
{
    public event Action<Animator, AnimatorStateInfo, int>? OnAnimationStarted;

    public event Action<Animator, AnimatorStateInfo, int>? OnAnimationFinished;

    public bool CompareTag(string? tag) => HasTag(tag);

    protected override void OnStateEnter(Animator animator, AnimatorStateInfo info, int layer)
    {
        // Clears the base's finished flag; without this call, a state entered again would not
        // report its end.
        base.OnStateEnter(animator, info, layer);
        OnAnimationStarted?.Invoke(animator, info, layer);
    }

    protected override void Finish(Animator animator, AnimatorStateInfo info, int layer) =>
        OnAnimationFinished?.Invoke(animator, info, layer);
}
