using Binding;
using Engine;
using Varnholt.Tools;

namespace Game.Ui;

/// <summary>
/// Fades a group in and out, also while the game stands still, and switches its object off when it cannot be seen.
/// The first answer and instant ones are shown at once.
/// </summary>
public class CanvasGroupFadeBinding : BoolBinding
{
    /// <summary>The object that is faded instead of this one.</summary>
    public SceneObject? OverrideTarget;

    public Ease TweenEase = Ease.OutBack;
    public float TweenShowDuration = 0.15f;
    public float TweenHideDuration = 0.15f;

    CanvasGroup _group = null!;
    Tween? _fade;
    bool _isInitialized;

    protected override void OnWake()
    {
        _group = (OverrideTarget ?? SceneObject).GetOrAdd<CanvasGroup>();
        base.OnWake();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        _fade?.Kill();
    }

    protected override void OnValueUpdated(bool instant)
    {
        _fade?.Kill();
        _fade = null;
        if (!_isInitialized || instant)
        {
            _isInitialized = true;
            _group.Alpha = BoolValue ? 1 : 0;
            _group.SceneObject.SetActive(BoolValue);
            return;
        }
        _group.SceneObject.SetActive(true);
        _fade = BoolValue
            ? FadeTo(1, TweenShowDuration, TweenEase)
            : FadeTo(0, TweenHideDuration, TweenEase.Invert()).OnComplete(SwitchOff);
    }

    Tween FadeTo(float alpha, float seconds, Ease ease) =>
        Tween.Float(() => _group.Alpha, value => _group.Alpha = value, alpha, seconds).SetEase(ease).SetUnscaled().SetTarget(_group);

    void SwitchOff() => _group.SceneObject.SetActive(false);
}
