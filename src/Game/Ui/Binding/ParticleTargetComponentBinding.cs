using Binding;

namespace Core.Bindings.Components;

/// <summary>A place where flying prizes land, for one kind of prize at a time.</summary>
public interface IItemTarget
{
    void SetItemID(int type);
}

/// <summary>Says for which kind of prize the landing place on its object stands.</summary>
public class ParticleTargetComponentBinding : BaseBinding<IntProperty>
{
    IItemTarget? _target;

    protected override void OnWake()
    {
        _target = Get<IItemTarget>();
        base.OnWake();
    }

    protected override void OnValueUpdated(bool instant) => _target?.SetItemID(TypedProperty!.Value);
}
