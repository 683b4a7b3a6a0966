using Core.Bindings.Components;

namespace Binding;

/// <summary>Multiplies the authored scale with the number, on each axis as much as it takes part.</summary>
public class SeparateAxisScaleBinding : BaseBinding<FloatProperty>
{
    /// <summary>How much each axis takes part: 0 leaves it alone, 1 scales it fully.</summary>
    public Vector3 AffectedAxis = Vector3.One;

    Vector3 _authored;

    protected override void OnWake()
    {
        _authored = Transform.LocalScale;
        base.OnWake();
    }

    protected override void OnValueUpdated(bool instant)
    {
        var part = Vector3.Clamp(AffectedAxis, Vector3.Zero, Vector3.One);
        Transform.LocalScale = ((TypedProperty!.Value - 1) * part + Vector3.One) * _authored;
    }
}
