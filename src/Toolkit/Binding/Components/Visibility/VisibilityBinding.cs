using Engine;
using Varnholt.Tools;

namespace Binding;

/// <summary>How something comes and goes.</summary>
public enum VisibilityMode
{
    /// <summary>The object is switched on and off.</summary>
    SceneObject = 0,

    /// <summary>The object's animator gets the triggers "Show" and "Hide".</summary>
    Animator = 1,

    /// <summary>The object's group fades; the object itself stays on.</summary>
    CanvasGroupAlpha = 2,

    /// <summary>The object grows from nothing and shrinks to nothing.</summary>
    Tween = 3,
}

/// <summary>Shows its object, or another one, while the answer is yes. The first answer is shown without movement.</summary>
public class VisibilityBinding : BoolBinding
{
    const float FarAhead = 999;   // seconds: longer than any animation

    static readonly int _show = Engine.Animator.Hash("Show");
    static readonly int _hide = Engine.Animator.Hash("Hide");

    /// <summary>The object that is shown and hidden instead of the own one.</summary>
    public SceneObject? OverrideTarget;

    public VisibilityMode Mode;

    /// <summary>How long the animations take: 2 makes them take twice as long.</summary>
    public float AnimatorScale = 1;

    public Ease TweenEase = Ease.OutBack;
    public float TweenShowDuration = 0.15f;
    public float TweenHideDuration = 0.15f;

    /// <summary>Whether the object also grows or shrinks with the first value, instead of taking its size at once.</summary>
    public bool ForceInitialTween;

    public float FadeInDuration = 0.15f;
    public float FadeOutDuration = 0.15f;

    /// <summary>Whether the object also fades with the first value, instead of being there or gone at once.</summary>
    public bool ForceInitialFade;

    SceneObject _target = null!;
    Animator? _animator;
    CanvasGroup? _group;
    Tween? _tween;
    bool _isInitialized;

    protected override void OnWake()
    {
        _target = OverrideTarget ?? SceneObject;
        if (Mode == VisibilityMode.Animator && _target.Get<Animator>() is { } animator)
        {
            _animator = animator;
            animator.KeepsStateWhenInactive = true;
            animator.Speed = 1 / Math.Max(AnimatorScale, 0.01f);
        }
        if (Mode == VisibilityMode.CanvasGroupAlpha)
            _group = _target.Get<CanvasGroup>();
        base.OnWake();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        _tween?.Kill();
    }

    protected override void OnValueUpdated(bool instant)
    {
        bool isFirst = !_isInitialized;
        _isInitialized = true;
        switch (Mode)
        {
            case VisibilityMode.Tween:
                if (isFirst && ForceInitialTween)
                    _target.Transform.LocalScale = new Vector3(BoolValue ? 0 : 1);
                else if ((isFirst || instant) && Scale())
                    return;
                StartScaling();
                break;
            case VisibilityMode.CanvasGroupAlpha when _group != null:
                if (isFirst && ForceInitialFade)
                    _group.Alpha = BoolValue ? 0 : 1;
                else if ((isFirst || instant) && Fade(_group))
                    return;
                StartFading(_group);
                break;
            case VisibilityMode.Animator when _animator != null:
                Trigger(_animator, isFirst || instant);
                break;
            default:
                _target.SetActive(BoolValue);
                break;
        }
    }

    /// <summary>Gives the object its size at once. True when nothing is left to do.</summary>
    bool Scale()
    {
        _target.Transform.LocalScale = BoolValue ? Vector3.One : Vector3.Zero;
        return IsSettled();
    }

    bool Fade(CanvasGroup group)
    {
        group.Alpha = BoolValue ? 1 : 0;
        return IsSettled();
    }

    bool IsSettled()
    {
        if (_target.ActiveSelf != BoolValue)
            return false;
        _tween?.Kill();
        _tween = null;
        return true;
    }

    void StartScaling()
    {
        _tween?.Kill();
        _target.SetActive(true);
        _tween = BoolValue
            ? _target.Transform.ScaleTo(1, TweenShowDuration).SetEase(TweenEase)
            : _target.Transform.ScaleTo(0, TweenHideDuration).SetEase(TweenEase.Invert()).OnComplete(Deactivate);
        _tween.SetUnscaled();
    }

    void Deactivate() => _target.SetActive(false);

    void StartFading(CanvasGroup group)
    {
        _tween?.Kill();
        var (goal, seconds) = BoolValue ? (1, FadeInDuration) : (0, FadeOutDuration);
        _tween = Tween.Float(() => group.Alpha, alpha => group.Alpha = alpha, goal, seconds).SetTarget(group).SetUnscaled();
    }

    void Trigger(Animator animator, bool atOnce)
    {
        animator.ResetTrigger(BoolValue ? _hide : _show);
        animator.SetTrigger(BoolValue ? _show : _hide);
        animator.Step(0);
        if (atOnce)
            animator.Step(FarAhead);
    }
}
