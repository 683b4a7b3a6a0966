using System.Linq;
using Binding;
using Engine;
using Varnholt.Tools;

namespace Game.World;

/// <summary>
/// Shows at a placement that its equipment becomes better: clouds hide the change, then the new equipment bursts out of them and its
/// picture flies off.
/// </summary>
public sealed class UpgradeFx : BaseBindingBehaviourTarget
{
    static readonly int _doFly = Animator.Hash("DoFly");

    [Authored] ParticleSystem? _coverFX;
    [Authored] ParticleSystem? _burstFX;
    [Authored] SpriteRenderer? _icon;
    [Authored] Animator? _iconAnimator;

    /// <summary>The clouds that play while the equipment is exchanged.</summary>
    public ParticleSystem? CoverFX => _coverFX;

    public ParticleSystem? BurstFX => _burstFX;

    /// <summary>Chooses the picture that flies off, which is that of the new equipment.</summary>
    public void SetIcon(Sprite? sprite)
    {
        if (_icon != null)
            _icon.Sprite = sprite;
    }

    /// <summary>Moves clouds and burst to where a view is, and makes them as large.</summary>
    public void Surround(Component view)
    {
        var areas = view.GetAllInChildren<BoxCollider>();
        if (areas.Count == 0)
            return;
        var all = areas.Select(static area => area.Bounds).Aggregate(Unite);
        foreach (var effect in (ReadOnlySpan<ParticleSystem?>)[_coverFX, _burstFX])
            effect?.Transform.Position = new(all.Center, effect.Transform.Position.Z);
        _coverFX?.Get<UpgradeEffectHelper>()?.Fit(all.Size);
        _burstFX?.Get<UpgradeFinalEffectHelper>()?.Fit(all.Size);
    }

    static Rect Unite(Rect a, Rect b) => Rect.FromCorners(Vector2.Min(a.Min, b.Min), Vector2.Max(a.Max, b.Max));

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
