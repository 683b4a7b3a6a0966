using Core.Bindings.Components;
using Game;

namespace Game.Ui;

/// <summary>Tells the property where on the screen prizes shall land.</summary>
public class ParticleTargetBinding : BaseBinding<ParticleTargetProperty>
{
    public ParticleTargetData Data = new();

    protected override void OnWake()
    {
        base.OnWake();
        if (TypedProperty is { } property)
            property.Value = Data;
    }
}
