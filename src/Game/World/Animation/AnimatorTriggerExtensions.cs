using Engine;

namespace Game.World;

/// <summary>
/// Sets triggers that do not wait: one that no transition takes at once is forgotten, so that it does not come true later, when
/// nobody expects it any more.
/// </summary>
public static class AnimatorTriggerExtensions
{
    public static void SetTriggerDeferred(this Animator animator, string trigger) => animator.SetTriggerDeferred(Animator.Hash(trigger));

    public static async void SetTriggerDeferred(this Animator animator, int trigger)
    {
        animator.SetTrigger(trigger);
        await Wait.LateUpdate();
        await Wait.Update();
        if (animator.IsAlive())
            animator.ResetTrigger(trigger);
    }
}
