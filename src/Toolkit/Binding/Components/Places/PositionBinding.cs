using Engine;

namespace Binding;

public enum PositionMode
{
    /// <summary>The place relative to the anchors.</summary>
    AnchoredPosition = 0,

    WorldPosition = 1,
}

/// <summary>Moves its rectangle to the place of the property.</summary>
public class PositionBinding : AreaBinding<Vector2Property>
{
    public PositionMode Mode;

    protected override void OnWake()
    {
        base.OnWake();
        // The place that it really has.
        if (TypedProperty is { } property)
            property.Value = Mode == PositionMode.WorldPosition ? new(Transform.Position.X, Transform.Position.Y) : Area.AnchoredPosition;
    }

    protected override void OnValueUpdated(bool instant)
    {
        var place = TypedProperty!.Value;
        if (Mode == PositionMode.WorldPosition)
            Transform.Position = new(place, 0);
        else
            Area.AnchoredPosition = place;
    }
}
