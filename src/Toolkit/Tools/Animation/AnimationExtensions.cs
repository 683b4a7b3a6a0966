/*
 * Looks up an animator's detectors by tag and attaches handlers to their start or finish events.
 * The subscribe methods build on the two lookups: one covers all matching detectors, the others
 * only the first. Tags are compared with their case, and a null tag matches like an empty one.
 */
using Engine;

namespace Varnholt.Tools;

/// <summary>Finds the detectors on an animator's states by their tag. Subscribing twice counts once.</summary>
public static class AnimationExtensions
{
    public static List<AnimationDetectorBehaviour> GetAnimationDetectors(this Animator animator, string? tag) =>
        animator.GetBehaviours<AnimationDetectorBehaviour>().FindAll(detector => detector.CompareTag(tag));

    public static AnimationDetectorBehaviour? GetFirstAnimationDetector(this Animator animator, string? tag) =>
        animator.GetBehaviours<AnimationDetectorBehaviour>().Find(detector => detector.CompareTag(tag));

    public static void SubscribeToFinishDetectors(
        this Animator animator, string? tag, Action<Animator, AnimatorStateInfo, int> handler)
    {
        foreach (var detector in animator.GetAnimationDetectors(tag))
        {
            // Removing a handler that is not there does nothing, so remove and add leave one
            // subscription after repeated calls. This needs an equal delegate: a lambda with a
            // newly captured closure counts as another handler.
            detector.OnAnimationFinished -= handler;
            detector.OnAnimationFinished += handler;
        }
    }

    public static void SubscribeToFirstFinishDetector(
        this Animator animator, string? tag, Action<Animator, AnimatorStateInfo, int> handler)
    {
        // Without a matching detector nothing is subscribed, and the caller is not told.
        if (animator.GetFirstAnimationDetector(tag) is not { } detector)
            return;
        detector.OnAnimationFinished -= handler;
        detector.OnAnimationFinished += handler;
    }

    public static void SubscribeToFirstStartDetector(
        this Animator animator, string? tag, Action<Animator, AnimatorStateInfo, int> handler)
    {
        if (animator.GetFirstAnimationDetector(tag) is not { } detector)
            return;
        detector.OnAnimationStarted -= handler;
        detector.OnAnimationStarted += handler;
    }

    /// <summary>Returns to the first states and values, and shows them at once.</summary>
    public static void FullReset(this Animator animator)
    {
        animator.Rebind();
        animator.Step(0);
    }
}
