using Engine;

namespace Game.World;

/// <summary>An effect that goes when its last particle has gone.</summary>
sealed class Passing : Behaviour
{
    ParticleSystem? _particles;

    protected override void OnStart() => _particles = SceneObject.GetInChildren<ParticleSystem>();

    protected override void OnUpdate()
    {
        if (_particles?.IsRunning() != true)
            SceneObject.Destroy();
    }
}
