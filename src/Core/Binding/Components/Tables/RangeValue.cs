namespace Binding;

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
