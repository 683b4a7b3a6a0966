using Core.Bindings.Components;

namespace Binding;

/// <summary>Which way a bit must be to count.</summary>
public enum BitmaskBitState
{
    Clear = 0,
    Set = 1,
}

/// <summary>The base of what looks at the single bits of a number: the first pair that matches one decides.</summary>
public abstract class BitmaskBinding<TValue, TPair> : BaseBinding<IntProperty> where TPair : BitmaskBinding<TValue, TPair>.IBitmaskPair
{
    public interface IBitmaskPair
    {
        TValue Value { get; }

        /// <summary>The number of the bit, 0 to 31.</summary>
        byte Bit { get; }

        BitmaskBitState State { get; }
    }

    /// <summary>The answer when no pair matches.</summary>
    protected abstract TValue DefaultValue { get; }

    protected abstract void Apply(TValue value);

    protected abstract IReadOnlyList<TPair> Elements { get; }

    protected override void OnValueUpdated(bool instant)
    {
        int bits = TypedProperty?.Value ?? 0;
        for (int i = 0; i < Elements.Count; i++)
        {
            var pair = Elements[i];
            bool isSet = (bits >> pair.Bit & 1) == 1;
            if (isSet == (pair.State == BitmaskBitState.Set))
            {
                Apply(pair.Value);
                return;
            }
        }
        Apply(DefaultValue);
    }
}
