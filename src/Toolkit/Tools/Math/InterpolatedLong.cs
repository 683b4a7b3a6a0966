using Engine;

namespace Varnholt.Tools;

/// <summary>
/// A long whole number that moves in fixed steps and is read smoothly in every frame. Set it once a step.
/// </summary>
public struct InterpolatedLong : IEquatable<InterpolatedLong>
{
    /// <summary>The number of the last step. Writing it directly moves nothing into <see cref="Previous"/>.</summary>
    public long Current;
    public long Previous;

    public InterpolatedLong(long initialValue) => Current = Previous = initialValue;

    /// <summary>Reads a number between the last two steps. Writing it sets that of the new step.</summary>
    public long Value
    {
        readonly get => GetValue();
        set => SetValue(value);
    }

    public readonly long GetValue() => Mathi.Lerp(Previous, Current, Time.InterpolationPhase);

    public void SetValue(long value) => (Previous, Current) = (Current, value);

    public readonly bool Equals(InterpolatedLong other) => Previous.Equals(other.Previous) && Current.Equals(other.Current);

    public override readonly bool Equals(object? obj) => obj is InterpolatedLong other && Equals(other);

    public override readonly int GetHashCode() => Current.GetHashCode();
}
