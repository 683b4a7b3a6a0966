using System.Globalization;

namespace Binding;

/// <summary>The base of what picks by a whole number, bound to any property that has one.</summary>
public abstract class IntBinding : ConvertingBinding<int>
{
    public int IntValue => Answer;

    protected override int? Convert() => Property switch
    {
        IntProperty number => number.Value,
        StringProperty text => int.TryParse(text.Value, NumberStyles.Integer, CultureInfo.CurrentCulture, out int parsed) ? parsed : null,
        LongProperty number => unchecked((int)number.Value),
        ICountOfListProperty list => list.Count,
        IEnumProperty choice => choice.ToInt(),
        _ => null,
    };
}
