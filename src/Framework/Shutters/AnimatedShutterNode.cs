using System.Collections;
using Engine;

namespace SVCore;

/// <summary>Covers the screen with an animation. Two changes keep a little distance, so that nothing flickers.</summary>
public class AnimatedShutterNode : Behaviour, IShutterControllerNode
{
    public Animator? Animator;
    public string ActivateState = "Activate";
    public string DeactivateState = "Deactivate";

    /// <summary>Seconds in which one look gives way to the other.</summary>
    public float BlendTime = 0.1f;

    /// <summary>Seconds between two changes at least.</summary>
    public float MinSwitchPeriod = 0.5f;

    int _activateStateHash, _deactivateStateHash;
    double _switchTime = double.NegativeInfinity;

    public ShutterMode Mode { get; private set; }

    public bool IsPersistent { get; private set; }

    public float Phase
    {
        get
        {
            if (Animator == null)
                return (int)Mode;
            var state = Animator.IsInTransition() ? Animator.GetNextState() : Animator.GetCurrentState();
            var played = Math.Clamp(state.NormalizedTime, 0, 1);
            if (state.Hash == _activateStateHash)
                return played;
            return state.Hash == _deactivateStateHash ? 1 - played : (int)Mode;
        }
    }

    /// <summary>For animations that count as a change themselves.</summary>
    public void RecordSwitchTime() => _switchTime = Time.UnscaledNow;

    public virtual IEnumerator Deactivate(bool instant) => Switch(ShutterMode.Deactivate, _deactivateStateHash, instant);

    public virtual IEnumerator Activate(bool instant, bool autoClose)
    {
        IsPersistent = !autoClose;
        yield return Switch(ShutterMode.Activate, _activateStateHash, instant);
    }

    protected override void OnWake()
    {
        Animator ??= GetInChildren<Animator>(includeInactive: true);
        (_activateStateHash, _deactivateStateHash) = (Engine.Animator.Hash(ActivateState), Engine.Animator.Hash(DeactivateState));
        if (Animator?.GetCurrentState().Hash == _activateStateHash)
            BeginClosed();
    }

    /// <summary>An animator that begins with covering the screen covers it from the first frame on.</summary>
    void BeginClosed()
    {
        Mode = ShutterMode.Activate;
        Animator!.Play(_activateStateHash, 0, 1);
        Animator.Step(0);
    }

    IEnumerator Switch(ShutterMode mode, int state, bool instant)
    {
        Mode = mode;
        if (!instant)
        {
            while (Time.UnscaledNow - _switchTime < MinSwitchPeriod)
            {
                yield return null;
                if (Mode != mode)
                    yield break;
            }
        }
        RecordSwitchTime();
        if (Animator == null)
            yield break;
        if (instant)
            Animator.Play(state, 0, 1);
        else
            Animator.CrossFade(state, BlendTime);
        Animator.Step(0);
        var target = (int)mode;
        while (!instant && Phase != target && Mode == mode)
            yield return null;
    }
}
