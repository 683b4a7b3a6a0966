namespace Varnholt.Tools;

/// <summary>A place that moves in fixed steps and is read smoothly in every frame. Set it once a step.</summary>
public struct InterpolatedVector3 : IEquatable<InterpolatedVector3>
{
    InterpolatedFloat _x;
    InterpolatedFloat _y;
    InterpolatedFloat _z;

    public InterpolatedVector3(Vector3 initialValue)
    {
        _x = new(initialValue.X);
        _y = new(initialValue.Y);
        _z = new(initialValue.Z);
    }

    /// <summary>The place of the last step. Writing it moves nothing into <see cref="Previous"/>.</summary>
    public Vector3 Current
    {
        readonly get => new(_x.Current, _y.Current, _z.Current);
        set
        {
            _x.Current = value.X;
            _y.Current = value.Y;
            _z.Current = value.Z;
        }
    }

    public Vector3 Previous
    {
        readonly get => new(_x.Previous, _y.Previous, _z.Previous);
        set
        {
            _x.Previous = value.X;
            _y.Previous = value.Y;
            _z.Previous = value.Z;
        }
    }

    /// <summary>Reads a place between the last two steps. Writing it sets that of the new step.</summary>
    public Vector3 Value
    {
        readonly get => new(_x.Value, _y.Value, _z.Value);
        set
        {
            _x.Value = value.X;
            _y.Value = value.Y;
            _z.Value = value.Z;
        }
    }

    public readonly bool Equals(InterpolatedVector3 other) => _x.Equals(other._x) && _y.Equals(other._y) && _z.Equals(other._z);

    public override readonly bool Equals(object? obj) => obj is InterpolatedVector3 other && Equals(other);

    public override readonly int GetHashCode() => Current.GetHashCode();
}
