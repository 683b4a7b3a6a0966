using Engine;

namespace Varnholt.Tools;

/// <summary>
/// Code on an animator's state that tells once each time when the state is over: when it has played through, or
/// when it is left before that. A looping state is over after its first turn.
/// </summary>
public abstract class TaggedDetector : StateBehaviour
{
    [Authored] string _tag = "";
    bool _finishedCalled;

    /// <summary>The tag by which code finds the detector.</summary>
    public string Tag => _tag;

    /// <summary>Whether the detector has that tag, in the same case. A detector without a tag is found only by an empty one.</summary>
    protected bool HasTag(string? tag) => (_tag ?? "") == (tag ?? "");

    protected abstract void Finish(Animator animator, AnimatorStateInfo info, int layer);

    protected override void OnEnable() => _finishedCalled = false;

    protected override void OnDisable() => _finishedCalled = false;

    protected override void OnStateEnter(Animator animator, AnimatorStateInfo info, int layer) => _finishedCalled = false;

    protected override void OnStateUpdate(Animator animator, AnimatorStateInfo info, int layer)
    {
        if (info.NormalizedTime >= 1)
            FinishOnce(animator, info, layer);
    }

    protected override void OnStateExit(Animator animator, AnimatorStateInfo info, int layer) =>
        FinishOnce(animator, info, layer);

    void FinishOnce(Animator animator, AnimatorStateInfo info, int layer)
    {
        if (_finishedCalled)
            return;
        _finishedCalled = true;
        Finish(animator, info, layer);
    }
}
