using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>Starts its particles with a command, or lets them run while a switch is on.</summary>
[Requires(typeof(ParticleSystem))]
public class ParticleEmissionBinding : BaseBinding<IProperty>
{
    /// <summary>Those that run begin anew.</summary>
    public bool StopBeforePlaying;

    ParticleSystem _particles = null!;

    protected override void OnWake()
    {
        _particles = Get<ParticleSystem>()!;
        base.OnWake();
    }

    protected override void OnValueUpdated(bool instant)
    {
        if (Property is BoolProperty { Value: false })
            _particles.Stop();
        else if (Property is BoolProperty || Property is CommandProperty && !IsForcedUpdate)
            Play();
    }

    void Play()
    {
        if (StopBeforePlaying)
            _particles.Stop();
        _particles.Play();
    }
}
