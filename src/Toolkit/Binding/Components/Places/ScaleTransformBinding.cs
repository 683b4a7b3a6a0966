using Core.Bindings.Components;

namespace Binding;

/// <summary>Scales its object across, and can begin by telling the property the authored scale.</summary>
public class ScaleTransformBinding : BaseBinding<Vector2Property>
{
    /// <summary>Says when the property takes the authored scale.</summary>
    public enum WriteBackMode
    {
        DoNotWrite = 0,
        OnBindIfZero = 1,
        OnBindAlways = 2,
    }

    const float ZeroSquared = 9.99999944e-11f;

    public WriteBackMode WriteBack = WriteBackMode.OnBindIfZero;

    bool _isWrittenBack;

    protected override void OnValueUpdated(bool instant)
    {
        var property = TypedProperty!;
        var scale = Transform.LocalScale;
        if (!_isWrittenBack)
        {
            _isWrittenBack = true;
            bool isZero = property.Value.LengthSquared() < ZeroSquared;
            if (WriteBack == WriteBackMode.OnBindAlways || WriteBack == WriteBackMode.OnBindIfZero && isZero)
                property.Value = new(scale.X, scale.Y);
        }
        Transform.LocalScale = new(property.Value, scale.Z);
    }
}
