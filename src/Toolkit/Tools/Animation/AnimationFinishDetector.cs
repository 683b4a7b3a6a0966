using Engine;

namespace Varnholt.Tools;

/// <summary>Tells when the state that it sits on is over.</summary>
public sealed class AnimationFinishDetector : TaggedDetector
{
    public event Action<Animator, AnimatorStateInfo, int>? OnFinish;

    public bool IsTag(string? tag) => HasTag(tag);

    protected override void Finish(Animator animator, AnimatorStateInfo info, int layer) =>
        OnFinish?.Invoke(animator, info, layer);
}
