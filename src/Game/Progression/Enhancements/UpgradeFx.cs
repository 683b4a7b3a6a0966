using Binding;
using Engine;
using Varnholt.Tools;

namespace Game.Progression;

/// <summary>How a placement shows something new: clouds hide the change, then it bursts out of them and its picture flies off.</summary>
public sealed class UpgradeFx : BaseBindingBehaviourTarget
{
    static readonly int _doFly = Animator.Hash("DoFly");

    [Authored] ParticleSystem? _coverFX, _burstFX;
    [Authored] SpriteRenderer? _icon;
    [Authored] Animator? _iconAnimator;

    /// <summary>Plays while the view is exchanged.</summary>
    public ParticleSystem? CoverFX => _coverFX;

    public ParticleSystem? BurstFX => _burstFX;

    /// <summary>Of the new level.</summary>
    public void SetIcon(Sprite? sprite)
    {
        if (_icon != null)
            _icon.Sprite = sprite;
    }

    public void PlayBurst()
    {
        if (_burstFX == null || _icon == null)
            return;
        _burstFX.Play();
        if (_icon.Sprite == null)
            return;
        _icon.SceneObject.SetActive(true);
        _iconAnimator.ResetAllTriggers();
        _iconAnimator?.SetTrigger(_doFly);
    }
}
