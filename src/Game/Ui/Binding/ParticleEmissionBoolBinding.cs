using Binding;
using Engine;

namespace Game.Ui;

/// <summary>Starts its particles when the answer becomes yes; they end by themselves, unless <see cref="ForceStop"/> ends them.</summary>
[Requires(typeof(ParticleSystem))]
public class ParticleEmissionBoolBinding : BoolBinding
{
    /// <summary>Whether the particles stop when the answer becomes no.</summary>
    public bool ForceStop;

    protected override void OnValueUpdated(bool instant)
    {
        var particles = Get<ParticleSystem>()!;
        if (BoolValue)
            particles.Play();
        else if (ForceStop)
            particles.Stop();
    }
}
