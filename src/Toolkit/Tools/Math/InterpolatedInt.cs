using Engine;

namespace Varnholt.Tools;

/// <summary>
/// A whole number that moves in fixed steps and is read smoothly in every frame. Set it once a step.
/// </summary>
public struct InterpolatedInt : IEquatable<InterpolatedInt>
{
    /// <summary>The number of the last step. Writing it directly moves nothing into <see cref="Previous"/>.</summary>
    public int Current;
    public int Previous;

    public InterpolatedInt(int initialValue) => Current = Previous = initialValue;

    /// <summary>Reads a number between the last two steps. Writing it sets that of the new step.</summary>
    public int Value
    {
        readonly get => GetValue();
        set => SetValue(value);
    }

    public readonly int GetValue() => (Previous + ((float)Current - Previous) * Time.InterpolationPhase.Clamp01()).RoundToInt();

    public void SetValue(int value) => (Previous, Current) = (Current, value);

    public readonly bool Equals(InterpolatedInt other) => Previous.Equals(other.Previous) && Current.Equals(other.Current);

    public override readonly bool Equals(object? obj) => obj is InterpolatedInt other && Equals(other);

    public override readonly int GetHashCode() => Current.GetHashCode();
}
