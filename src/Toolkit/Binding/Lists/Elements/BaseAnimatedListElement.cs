using System.Collections;
using Engine;
using Varnholt.Tools;

namespace Binding;

/// <summary>
/// A view that comes and goes with an animation. Its animator needs all four triggers: "Show", "Hide", "ShowImmediate"
/// and "HideImmediate"; without them it appears and disappears at once.
/// </summary>
public class BaseAnimatedListElement : BaseListElement, IRaycastFilter
{
    static readonly int _showHash = Animator.Hash("Show");
    static readonly int _hideHash = Animator.Hash("Hide");
    static readonly int _showImmediateHash = Animator.Hash("ShowImmediate");
    static readonly int _hideImmediateHash = Animator.Hash("HideImmediate");

    /// <summary>How long the animation takes, in seconds of real time.</summary>
    public float ShowDuration = 0.5f;

    /// <inheritdoc cref="ShowDuration"/>
    public float HideDuration = 0.5f;

    Animator? _animator;

    public bool ShowInProgress { get; private set; }

    public bool HideInProgress { get; private set; }

    // Its element has left the list already, and must not be bought any more.
    bool IRaycastFilter.IsRaycastLocationValid(Vector2 screenPosition, Camera? camera) => !HideInProgress;

    bool IRaycastFilter.SwallowsRefused => true;

    protected override void OnWake() => _animator = Get<Animator>();

    // Who is switched off half way will not finish: nobody shall wait for that.
    protected override void OnDisable() => ResetAnimation();

    /// <summary>Shows the view, and ends when it is there. A hiding view finishes that first.</summary>
    public async Task ShowAsync(bool instant)
    {
        if (ShowInProgress || !CanPlay(_showHash, _showImmediateHash))
            return;
        Run(Show(instant));
        while (ShowInProgress)
            await Wait.NextFrame();
    }

    /// <summary>Hides the view, and ends when it is gone. A view that is still arriving finishes that first.</summary>
    public async Task HideAsync(bool instant)
    {
        if (HideInProgress || !CanPlay(_hideHash, _hideImmediateHash))
            return;
        Run(Hide(instant));
        while (HideInProgress)
            await Wait.NextFrame();
    }

    bool CanPlay(int trigger, int immediateTrigger) =>
        IsActiveAndEnabled && _animator.IsAlive() && _animator.HasParameter(trigger) && _animator.HasParameter(immediateTrigger);

    IEnumerator Show(bool instant)
    {
        ShowInProgress = true;
        while (HideInProgress)
            yield return null;
        Trigger(instant ? _showImmediateHash : _showHash);
        yield return Pause.UnscaledSeconds(ShowDuration);
        ShowInProgress = false;
    }

    IEnumerator Hide(bool instant)
    {
        HideInProgress = true;
        while (ShowInProgress)
            yield return null;
        Trigger(instant ? _hideImmediateHash : _hideHash);
        yield return Pause.UnscaledSeconds(HideDuration);
        HideInProgress = false;
    }

    void Trigger(int trigger)
    {
        _animator!.SetTrigger(trigger);
        _animator.Step(0);
    }

    public void ResetAnimation()
    {
        if (!_animator.IsAlive())
            return;
        ShowInProgress = false;
        HideInProgress = false;
        StopRoutines();
    }
}

/// <inheritdoc cref="CommonListElement"/>
public class CommonAnimatedListElement : BaseAnimatedListElement;
