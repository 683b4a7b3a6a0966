using Core.Bindings.Components;
using Game.World;

namespace Game.Ui;

/// <summary>Tells the property where on the screen prizes shall land.</summary>
public class ParticleTargetBinding : TellingBinding<ParticleTargetProperty, ParticleTargetData>
{
    public ParticleTargetData Data = new();

    protected override ParticleTargetData Told => Data;
}
