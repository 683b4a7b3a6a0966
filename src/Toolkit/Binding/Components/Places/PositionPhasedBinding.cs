/*
 * Places a rectangle along one axis at the property's number times the parent's size, leaving the
 * other axis alone. On waking, the place is read back into the property as such a part.
 */
using Engine;

namespace Binding;

public enum PhasedAxis
{
    Horizontal = 0,
    Vertical = 1,
}

/// <summary>Moves its rectangle along one axis by a part of the parent's size.</summary>
public class PositionPhasedBinding : AreaBinding<FloatProperty>
{
    public PhasedAxis Mode;

    protected override void OnWake()
    {
        base.OnWake();
        if (TypedProperty is { } property)
            property.Value = Read();
    }

    /// <summary>
    /// Zero without a parent that is a RectTransform, so updates then put the axis at 0.
    /// </summary>
    Vector2 Room => (Transform.Parent as RectTransform)?.Rect.Size ?? Vector2.Zero;

    /// <summary>
    /// Reverses OnValueUpdated: 50 in a parent 200 wide gives 0.25. A size of 0 gives 0, which
    /// avoids the division.
    /// </summary>
    float Read()
    {
        var (room, at) = (Room, Area.AnchoredPosition);
        if (Mode == PhasedAxis.Horizontal)
            return room.X == 0 ? 0 : at.X / room.X;
        return room.Y == 0 ? 0 : at.Y / room.Y;
    }

    protected override void OnValueUpdated(bool instant)
    {
        float phase = TypedProperty!.Value;
        var at = Area.AnchoredPosition;
        Area.AnchoredPosition = Mode == PhasedAxis.Horizontal ? at with { X = Room.X * phase } : at with { Y = Room.Y * phase };
    }
}
