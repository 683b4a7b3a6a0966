using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>Makes the round area of its object as large as the number.</summary>
[Requires(typeof(CircleCollider))]
public class RadiusColliderBinding : BaseBinding
{
    protected override void OnValueUpdated(bool instant)
    {
        var circle = Get<CircleCollider>()!;
        circle.Radius = Property switch
        {
            FloatProperty number => number.Value,
            Vector2Property size => size.Value.X,
            LongProperty number => number.Value,
            _ => circle.Radius,
        };
    }
}
