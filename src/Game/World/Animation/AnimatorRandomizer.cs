using Engine;

namespace Game.World;

/// <summary>Starts each animator somewhere in its state, so that things that move alike do not move in step.</summary>
public sealed class AnimatorRandomizer : Behaviour
{
    public Animator[] Animators = [];

    protected override void OnStart()
    {
        foreach (var animator in Animators)
            animator.Play(animator.GetCurrentState().Hash, 0, Engine.Random.Value);
    }
}
