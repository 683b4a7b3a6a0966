/*
 * Fades a canvas group in and out. Activate and Deactivate set the mode and, unless instant, wait
 * while OnUpdate moves the alpha frame by frame. Asking for the other mode turns the fade round
 * and ends the earlier wait.
 */
using System.Collections;
using Engine;

namespace SVCore;

/// <summary>A blind that fades in one plain picture.</summary>
public class FaderShutterNode : Behaviour, IShutterControllerNode
{
    const float LongestStep = 0.02f;   // seconds; a longer frame, in which a scene was loaded, does not make the fade jump

    [Authored] float _fadeSpeed = 4;   // a second
    [Authored] CanvasGroup? _canvasGroup;

    public ShutterMode Mode { get; private set; }

    public float Phase => Alpha;

    public bool IsPersistent { get; private set; }

    public float Alpha => _canvasGroup?.Alpha ?? 0;

    public IEnumerator Deactivate(bool instant)
    {
        Mode = ShutterMode.Deactivate;
        if (!SceneObject.ActiveSelf || instant)
            SetAlpha(0);
        else
            while (Alpha > 0 && Mode == ShutterMode.Deactivate)
                yield return null;
    }

    public virtual IEnumerator Activate(bool instant, bool autoClose)
    {
        Mode = ShutterMode.Activate;
        IsPersistent = !autoClose;
        // OnUpdate switches the object off once it has faded out, so it must be on again before a
        // fade can run.
        SceneObject.SetActive(true);
        if (instant)
            SetAlpha(1);
        else
            while (Alpha < 1 && Mode == ShutterMode.Activate)
                yield return null;
    }

    protected override void OnUpdate()
    {
        // At a speed of 4 a step is at most 0.08, so a full fade takes at least 13 frames.
        var step = Math.Min(Time.UnscaledDelta, LongestStep) * _fadeSpeed;
        if (Mode == ShutterMode.Activate)
            SetAlpha(Math.Min(Alpha + step, 1));
        else if (Alpha > 0)
            SetAlpha(Math.Max(Alpha - step, 0));
        else
            SceneObject.SetActive(false);
    }

    void SetAlpha(float alpha) => _canvasGroup?.Alpha = alpha;
}
