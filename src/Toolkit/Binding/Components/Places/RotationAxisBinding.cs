using Core.Bindings.Components;

namespace Binding;

public enum RotationAxis
{
    X = 0,
    Y = 1,
    Z = 2,
}

/// <summary>Turns its object about one axis: by degrees, or by a phase between two angles.</summary>
public class RotationAxisBinding : BaseBinding<FloatProperty>
{
    public RotationAxis Axis;

    /// <summary>Whether the angle counts from the parent, not from the world.</summary>
    public bool Local;

    public bool Invert;

    /// <summary>Whether the number is a phase, from 0 at the first angle to 1 at the last.</summary>
    public bool PhasedInput;

    public float AngleBegin;
    public float AngleEnd;

    protected override void OnValueUpdated(bool instant)
    {
        var angles = Transform.WorldAngles;
        switch (Axis)
        {
            case RotationAxis.X:
                angles.X = Angle();
                break;
            case RotationAxis.Y:
                angles.Y = Angle();
                break;
            case RotationAxis.Z:
                angles.Z = Angle();
                break;
            default:
                return;
        }
        if (Local)
            Transform.LocalAngles = angles;
        else
            Transform.WorldAngles = angles;
    }

    float Angle()
    {
        float value = TypedProperty!.Value;
        if (!PhasedInput)
            return Invert ? -value : value;
        return AngleBegin + Math.Clamp(Invert ? 1 - value : value, 0, 1) * (AngleEnd - AngleBegin);
    }
}
