/*
 * Cycles the graphic's alpha through four timed phases on unscaled time; each update computes the
 * alpha from the time passed, and a finished phase begins the next.
 */
using Engine;

namespace SVCore;

/// <summary>Lets the graphic beside it shine up and vanish again, in a slow rhythm.</summary>
[Requires(typeof(Graphic))]
public sealed class ColorShine : Behaviour
{
    enum ShinePhase
    {
        GoToShow,
        Show,
        GoToHide,
        Hide,
    }

    const float FirstFadeIn = 3.7f;   // seconds
    /// <summary>
    /// Indexed by ShinePhase, so order and count must match the enum.
    /// </summary>
    static readonly float[] _seconds = [1.4f, 1.1f, 1.3f, 5.4f];   // the length of each phase

    Graphic? _graphic;
    ShinePhase _phase;
    double _startedAt;
    float _length;

    protected override void OnWake() => _graphic = Get<Graphic>();

    protected override void OnEnable()
    {
        // Each enabling restarts the cycle, and only this fade takes 3.7 seconds instead of 1.4.
        Begin(ShinePhase.GoToShow, FirstFadeIn);
        SetAlpha(0);
    }

    protected override void OnUpdate()
    {
        // The clamp makes a fade end exactly at alpha 1 or 0, which Show and Hide then keep
        // without writing it.
        var passed = (float)Math.Clamp((Time.UnscaledNow - _startedAt) / _length, 0, 1);
        if (_phase == ShinePhase.GoToShow)
            SetAlpha(Smooth(passed));
        else if (_phase == ShinePhase.GoToHide)
            SetAlpha(Smooth(1 - passed));
        if (passed < 1)
            return;
        var next = (ShinePhase)(((int)_phase + 1) % _seconds.Length);
        Begin(next, _seconds[(int)next]);
    }

    void Begin(ShinePhase phase, float seconds)
    {
        _phase = phase;
        _length = seconds;
        _startedAt = Time.UnscaledNow;
    }

    void SetAlpha(float alpha) => _graphic?.Color = _graphic.Color with { A = alpha };

    /// <summary>
    /// Eases both ends: 0.25 gives about 0.16, 0.5 stays 0.5.
    /// </summary>
    static float Smooth(float x) => x * x * (3 - 2 * x);
}
