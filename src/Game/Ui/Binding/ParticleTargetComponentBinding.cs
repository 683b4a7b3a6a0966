using Binding;
using Core.Bindings.Components;
using Engine;
using Game.Models;
using Game.World;

namespace Game.Ui;

/// <summary>Says what the counter on its object counts.</summary>
[Requires(typeof(ParticleTarget))]
public class ParticleTargetComponentBinding : BaseBinding<IntProperty>
{
    protected override void OnValueUpdated(bool instant) => Get<ParticleTarget>()!.SetItemID((CurrencyTypeEnum)TypedProperty!.Value);
}
