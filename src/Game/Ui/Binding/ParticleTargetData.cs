using Binding.Base;
using Engine;

namespace Game.Ui;

/// <summary>Where things that fly across the screen land, and the particles that greet them.</summary>
[Authored]
public sealed class ParticleTargetData
{
    public ParticleSystem? CommonParticles;

    [Authored] Transform? _target = null;

    public Transform? Target => _target;

    public bool IsActive => _target.IsAlive() && _target.SceneObject.IsActive;

    public void PlayCommonParticles()
    {
        if (!Alive.Check(CommonParticles))
            return;
        CommonParticles.Stop();
        CommonParticles.Play();
    }
}

public class ParticleTargetProperty(ParticleTargetData? startValue = null) : Property<ParticleTargetData?>(startValue);
