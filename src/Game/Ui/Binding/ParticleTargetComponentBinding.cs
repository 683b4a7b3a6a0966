using Binding;
using Core.Bindings.Components;

namespace Game.Ui;

/// <summary>A place where flying prizes land, for one kind of prize at a time.</summary>
public interface IItemTarget
{
    void SetItemID(int type);
}

/// <summary>Says for which kind of prize the landing place on its object stands.</summary>
public class ParticleTargetComponentBinding : BaseBinding<IntProperty>
{
    protected override void OnValueUpdated(bool instant) => Get<IItemTarget>()?.SetItemID(TypedProperty!.Value);
}
