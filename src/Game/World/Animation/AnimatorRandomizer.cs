using Engine;

namespace Game.World;

/// <summary>Lets things that move alike not move in step.</summary>
public sealed class AnimatorRandomizer : Behaviour
{
    public Animator[] Animators = [];

    protected override void OnStart()
    {
        foreach (var animator in Animators)
            animator.Play(animator.GetCurrentState().Hash, 0, Engine.Random.Value);
    }
}
