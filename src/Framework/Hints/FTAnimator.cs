using Engine;

namespace SVCore;

/// <summary>
/// Lets an animator bring the hint in and out. The animator needs the triggers "Begin", "Idle" and "End", and a last state with the tag
/// "End" that does not loop. It is switched off while the hint does not need it.
/// </summary>
public sealed class FTAnimator : IFTBehaviour
{
    const string EndTag = "End";

    public static readonly int IdleState = Animator.Hash("Idle");
    public static readonly int BeginState = Animator.Hash("Begin");
    public static readonly int EndState = Animator.Hash("End");

    readonly FloatingHint _host;
    readonly Animator _animator;
    bool _isWhole;   // all pictures of the hint are there; until then the animation waits at its beginning

    public FTAnimator(FloatingHint host, Animator animator)
    {
        (_host, _animator) = (host, animator);
        animator.Enabled = false;
    }

    public bool IsActive { get; private set; }

    public bool IsBlockingRelease => IsActive;

    public FTAnimator SetSpeed(float speed)
    {
        _animator.Speed = speed;
        return this;
    }

    public void Launch()
    {
        if (IsActive)
            return;   // the hint has come into view already
        _animator.Enabled = true;
        Fire(BeginState);
        IsActive = true;
        WaitForPictures();
    }

    public void Reset()
    {
        _animator.Speed = 1;
        if (_animator.Enabled)
            Fire(IdleState);
        _animator.Enabled = false;
        IsActive = false;
    }

    public void Update()
    {
        if (!_isWhole)
        {
            if (_host.IsReleased)
                _host.ForceComplete();   // nobody has seen the hint
            else
                WaitForPictures();
            return;
        }
        if (_animator.IsInTransition())
            return;
        var state = _animator.GetCurrentState();
        if (state.Tag == EndTag)
        {
            if (!state.Loops && state.Length > 0 && state.NormalizedTime >= 1)
                _host.ForceComplete();
        }
        else if (_host.IsReleased)
            Fire(EndState);
    }

    void WaitForPictures()
    {
        _isWhole = Graphic.AreReady(_host.SceneObject);
        _animator.Enabled = _isWhole;
    }

    /// <summary>Sets off a trigger, whose effect shows in this very frame.</summary>
    void Fire(int trigger)
    {
        _animator.SetTrigger(trigger);
        _animator.Step(0);
    }
}
