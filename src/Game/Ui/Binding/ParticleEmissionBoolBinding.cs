using Binding;
using Engine;

namespace Game.Ui;

/// <summary>Starts its particles when the answer becomes yes; they end by themselves unless they are made to.</summary>
[Requires(typeof(ParticleSystem))]
public class ParticleEmissionBoolBinding : BoolBinding
{
    /// <summary>No new particles come while the answer is no.</summary>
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
