using Engine;

namespace Game.World;

/// <summary>A part of the level's display at which things land.</summary>
[Authored]
public sealed class ParticleTargetData
{
    /// <summary>The effect that plays whenever something lands.</summary>
    public ParticleSystem? CommonParticles;

    [Authored] Transform? _target;

    public Transform? Target => _target;

    public bool IsActive => _target.IsAlive() && _target.SceneObject.IsActive;

    public void PlayCommonParticles()
    {
        if (!CommonParticles.IsAlive())
            return;
        CommonParticles.Stop();
        CommonParticles.Play();
    }
}
