using Engine;

namespace SVCore;

/// <summary>Fades its object in whenever it is switched on, fast at first and then slower and slower.</summary>
[Requires(typeof(CanvasGroup))]
public sealed class FadeOnEnable : Behaviour
{
    [Authored] float _startingAlpha, _fadeToAlpha = 1, _fadeSpeed = 1;
    CanvasGroup? _group;

    protected override void OnEnable()
    {
        _group ??= Get<CanvasGroup>();
        _group!.Alpha = _startingAlpha;
    }

    protected override void OnUpdate() =>
        _group!.Alpha += (_fadeToAlpha - _group.Alpha) * Math.Clamp(Time.UnscaledDelta * _fadeSpeed, 0, 1);
}
