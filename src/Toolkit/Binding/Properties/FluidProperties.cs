using System.Globalization;
using Binding.Base;

namespace Binding;

/// <summary>A number to count to. Two are equal when they lead to the same picture; the time it takes does not matter.</summary>
public readonly struct FluidLongPropertyValue(long value, bool isInstant, float lerpTime) : IEquatable<FluidLongPropertyValue>
{
    public readonly bool IsInstant = isInstant;
    public readonly long Value = value;

    /// <summary>Seconds to count; 0 leaves it to the view.</summary>
    public readonly float LerpTime = lerpTime;

    public bool Equals(FluidLongPropertyValue other) => IsInstant == other.IsInstant && Value == other.Value;

    public override bool Equals(object? other) => other is FluidLongPropertyValue value && Equals(value);

    public override int GetHashCode() => HashCode.Combine(IsInstant, Value);

    public override string ToString() => Value.ToString(CultureInfo.InvariantCulture);
}

/// <summary>A number to move to, from 0 when asked for. The start does not count when two are compared.</summary>
public readonly struct FluidDoublePropertyValue(double value, bool isInstant, bool resetValue) : IEquatable<FluidDoublePropertyValue>
{
    public readonly bool IsInstant = isInstant;
    public readonly bool ResetValue = resetValue;
    public readonly double Value = value;

    public bool Equals(FluidDoublePropertyValue other) => IsInstant == other.IsInstant && Value.Equals(other.Value);

    public override bool Equals(object? other) => other is FluidDoublePropertyValue value && Equals(value);

    public override int GetHashCode() => HashCode.Combine(IsInstant, Value);

    public override string ToString() => Value.ToString(CultureInfo.InvariantCulture);
}

/// <summary>A whole number that the view counts up or down to.</summary>
public class FluidLongProperty : Property<FluidLongPropertyValue>
{
    public void SetValue(long value, float time) => SetValue(new FluidLongPropertyValue(value, false, time), false);

    public void SetValueInstant(long value) => SetValue(new FluidLongPropertyValue(value, true, 0), false);
}

/// <summary>A number that the view moves to.</summary>
public class FluidDoubleProperty : Property<FluidDoublePropertyValue>
{
    public void SetValue(double value) => SetValue(new FluidDoublePropertyValue(value, false, false), false);

    /// <summary>Lets the view move from 0 to the value.</summary>
    public void SetValueAndReset(double value) => SetValue(new FluidDoublePropertyValue(value, false, true), false);

    /// <summary>
    /// Shows the value at once. That ends a movement that is under way, so it is announced even when the value is the same.
    /// </summary>
    public void SetValueInstant(double value) => SetValueAndMarkDirty(new FluidDoublePropertyValue(value, true, false), false);
}
