using System.Linq;
using Binding;
using Engine;
using Varnholt.Tools;

namespace Game.World;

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

    /// <summary>From now on clouds and burst are where this view is, and as large.</summary>
    public void Surround(Component view)
    {
        var areas = view.GetAllInChildren<BoxCollider>();
        if (areas.Count == 0)
            return;
        var all = areas.Select(static area => area.Bounds).Aggregate(static (a, b) => Rect.FromCorners(Vector2.Min(a.Min, b.Min), Vector2.Max(a.Max, b.Max)));
        foreach (var effect in (ReadOnlySpan<ParticleSystem?>)[_coverFX, _burstFX])
            effect?.Transform.Position = new(all.Center, effect.Transform.Position.Z);
        _coverFX?.Get<UpgradeEffectHelper>()?.Fit(all.Size);
        _burstFX?.Get<UpgradeFinalEffectHelper>()?.Fit(all.Size);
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
