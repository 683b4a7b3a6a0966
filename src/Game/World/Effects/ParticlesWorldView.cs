using Engine;

namespace Game.World;

/// <summary>An effect that plays once, and knows when nothing of it is seen any more.</summary>
public sealed class ParticlesWorldView : Behaviour
{
    [Authored] ParticleSystem _particleSystem = null!;
    ParticleSystem[] _childSystems = [];

    public bool HasAliveParticles => Array.Exists(_childSystems, static system => system.IsAlive() && system.ParticleCount > 0);

    public void Show() => _particleSystem.Play();

    public async Task WaitFinishAsync()
    {
        await Wait.UnscaledSeconds(_particleSystem.Main.Duration);
        await Wait.While(() => HasAliveParticles);
    }

    protected override void OnWake() => _childSystems = [.. _particleSystem.GetAllInChildren<ParticleSystem>(includeInactive: true)];
}
