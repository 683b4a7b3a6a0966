using System.Collections;
using Engine;

namespace SVCore;

/// <summary>A blind that is moved by an animator. There is a pause between opening and closing, so that nothing flickers.</summary>
public class AnimatedShutterNode : Behaviour, IShutterControllerNode
{
    public Animator? Animator;
    public string ActivateState = "Activate";
    public string DeactivateState = "Deactivate";

    /// <summary>Seconds in which one animation gives way to the other.</summary>
    public float BlendTime = 0.1f;

    /// <summary>The least number of seconds between opening and closing.</summary>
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

    /// <summary>Lets the pause before the next change begin now.</summary>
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
        _activateStateHash = Engine.Animator.Hash(ActivateState);
        _deactivateStateHash = Engine.Animator.Hash(DeactivateState);
        if (Animator?.GetCurrentState().Hash == _activateStateHash)
            BeginClosed();
    }

    /// <summary>Closes the blind at once, because its animator begins with the closing animation.</summary>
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
