namespace Binding;

/// <summary>Gives its object one of two scales.</summary>
public class ScaleBoolBinding : BoolBinding
{
    public Vector3 PositiveScale = Vector3.One;
    public Vector3 NegativeScale = Vector3.One;

    protected override void OnValueUpdated(bool instant) => Transform.LocalScale = BoolValue ? PositiveScale : NegativeScale;
}
