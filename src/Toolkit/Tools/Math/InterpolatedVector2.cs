namespace Varnholt.Tools;

/// <summary>A place that moves in fixed steps and is read smoothly in every frame. Set it once a step.</summary>
public struct InterpolatedVector2 : IEquatable<InterpolatedVector2>
{
    InterpolatedFloat _x;
    InterpolatedFloat _y;

    public InterpolatedVector2(Vector2 initialValue) =>
        (_x, _y) = (new InterpolatedFloat(initialValue.X), new InterpolatedFloat(initialValue.Y));

    /// <summary>The place of the last step. Writing it moves nothing into <see cref="Previous"/>.</summary>
    public Vector2 Current
    {
        readonly get => new(_x.Current, _y.Current);
        set => (_x.Current, _y.Current) = (value.X, value.Y);
    }

    public Vector2 Previous
    {
        readonly get => new(_x.Previous, _y.Previous);
        set => (_x.Previous, _y.Previous) = (value.X, value.Y);
    }

    /// <summary>Reads a place between the last two steps. Writing it sets that of the new step.</summary>
    public Vector2 Value
    {
        readonly get => new(_x.Value, _y.Value);
        set => (_x.Value, _y.Value) = (value.X, value.Y);
    }

    public readonly bool Equals(InterpolatedVector2 other) => _x.Equals(other._x) && _y.Equals(other._y);

    public override readonly bool Equals(object? obj) => obj is InterpolatedVector2 other && Equals(other);

    public override readonly int GetHashCode() => Current.GetHashCode();
}
