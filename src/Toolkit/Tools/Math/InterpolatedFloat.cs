using Engine;

namespace Varnholt.Tools;

/// <summary>
/// A number that moves in fixed steps and is read smoothly in every frame. Set it once a step.
/// </summary>
public struct InterpolatedFloat : IEquatable<InterpolatedFloat>
{
    /// <summary>The number of the last step. Writing it directly moves nothing into <see cref="Previous"/>.</summary>
    public float Current;
    public float Previous;

    public InterpolatedFloat(float initialValue) => Current = Previous = initialValue;

    /// <summary>Reads a number between the last two steps. Writing it sets that of the new step.</summary>
    public float Value
    {
        readonly get => GetValue();
        set => SetValue(value);
    }

    public readonly float GetValue() => Previous + (Current - Previous) * Time.InterpolationPhase.Clamp01();

    public void SetValue(float value) => (Previous, Current) = (Current, value);

    public readonly bool Equals(InterpolatedFloat other) => Previous.Equals(other.Previous) && Current.Equals(other.Current);

    public override readonly bool Equals(object? obj) => obj is InterpolatedFloat other && Equals(other);

    public override readonly int GetHashCode() => Current.GetHashCode();
}
