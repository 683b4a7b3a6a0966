namespace Varnholt.Tools;

/// <summary>A place that moves in fixed steps and is read smoothly in every frame. Set it once a step.</summary>
public struct InterpolatedVector3 : IEquatable<InterpolatedVector3>
{
    InterpolatedFloat _x;
    InterpolatedFloat _y;
    InterpolatedFloat _z;

    public InterpolatedVector3(Vector3 initialValue) =>
        (_x, _y, _z) = (new InterpolatedFloat(initialValue.X), new InterpolatedFloat(initialValue.Y), new InterpolatedFloat(initialValue.Z));

    /// <summary>Writing it moves nothing into <see cref="Previous"/>.</summary>
    public Vector3 Current
    {
        readonly get => new(_x.Current, _y.Current, _z.Current);
        set => (_x.Current, _y.Current, _z.Current) = (value.X, value.Y, value.Z);
    }

    public Vector3 Previous
    {
        readonly get => new(_x.Previous, _y.Previous, _z.Previous);
        set => (_x.Previous, _y.Previous, _z.Previous) = (value.X, value.Y, value.Z);
    }

    /// <summary>Read: between the last two steps. Write: the place of the new step.</summary>
    public Vector3 Value
    {
        readonly get => new(_x.Value, _y.Value, _z.Value);
        set => (_x.Value, _y.Value, _z.Value) = (value.X, value.Y, value.Z);
    }

    public readonly bool Equals(InterpolatedVector3 other) => _x.Equals(other._x) && _y.Equals(other._y) && _z.Equals(other._z);

    public override readonly bool Equals(object? obj) => obj is InterpolatedVector3 other && Equals(other);

    public override readonly int GetHashCode() => Current.GetHashCode();
}
