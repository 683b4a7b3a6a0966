using Core.Bindings.Components;

namespace Binding;

/// <summary>Turns its object in the world.</summary>
public class RotationBinding : BaseBinding<QuaternionProperty>
{
    protected override void OnValueUpdated(bool instant) => Transform.Rotation = TypedProperty!.Value;
}
