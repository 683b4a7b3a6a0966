using Engine;

namespace Binding;

/// <summary>A line of a table that content writes: what belongs to all numbers from one to another.</summary>
[Authored]
public abstract class NumberRange
{
    public int FromValue;

    /// <summary>The last number of the range.</summary>
    public int ToValue;

    public bool Contains(int value) => value >= FromValue && value <= ToValue;
}

static class RangeValue
{
    /// <summary>The number by which ranges are chosen, without its decimals; 0 for what is no number.</summary>
    public static int Of(IProperty? property) => property switch
    {
        IntProperty number => number.Value,
        LongProperty number => unchecked((int)number.Value),
        FloatProperty number => (int)number.Value,
        _ => 0,
    };
}
