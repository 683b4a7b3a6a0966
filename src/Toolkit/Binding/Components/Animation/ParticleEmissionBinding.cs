using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>Starts its particles with a command, or lets them run while a switch is on.</summary>
[Requires(typeof(ParticleSystem))]
public class ParticleEmissionBinding : BaseBinding<IProperty>
{
    /// <summary>Whether particles that run begin anew.</summary>
    public bool StopBeforePlaying;

    protected override void OnValueUpdated(bool instant)
    {
        var particles = Get<ParticleSystem>()!;
        bool starts = Property is CommandProperty or BoolProperty { Value: true };
        if (Property is BoolProperty { Value: false } || starts && StopBeforePlaying)
            particles.Stop();
        if (starts)
            particles.Play();
    }
}
