/*
 * Turns the bound value into a whole number, finds the first range containing it and sizes the
 * rectangle, with DefaultSize where none fits.
 */
using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>Gives its rectangle the size of the range in which the number lies.</summary>
public class RectSizeRangeBinding : BaseBinding<IProperty>
{
    [Authored]
    public sealed class ValueRange : NumberRange
    {
        public Vector2 Size;
    }

    public ValueRange[] Ranges = [];
    public Vector2 DefaultSize;

    ValueRange? _current;

    protected override void OnValueUpdated(bool instant)
    {
        int value = RangeValue.Of(Property);
        // With ranges 0 to 5 and 5 to 9, going from 7 to 5 keeps the second.
        if (!IsForcedUpdate && _current?.Contains(value) == true)
            return;
        _current = Array.Find(Ranges, range => range.Contains(value));
        ((RectTransform)Transform).SetSizeWithLayout(_current?.Size ?? DefaultSize);
    }
}
