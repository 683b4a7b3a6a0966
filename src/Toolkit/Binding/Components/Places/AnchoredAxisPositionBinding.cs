namespace Binding;

public enum AnchorAxis
{
    Horizontal = 0,
    Vertical = 1,
}

/// <summary>Places its rectangle at a part of the parent's width or height, 0 to 1, in its authored size.</summary>
public class AnchoredAxisPositionBinding : AreaBinding<FloatProperty>
{
    public AnchorAxis Axis;

    Vector2 _anchorMin, _anchorMax, _sizeDelta;

    protected override void OnWake()
    {
        _anchorMin = Area.AnchorMin;
        _anchorMax = Area.AnchorMax;
        _sizeDelta = Area.SizeDelta;
        base.OnWake();
    }

    protected override void OnValueUpdated(bool instant)
    {
        float at = TypedProperty!.Value;
        Area.AnchorMin = Axis == AnchorAxis.Horizontal ? _anchorMin with { X = at } : _anchorMin with { Y = at };
        Area.AnchorMax = Axis == AnchorAxis.Horizontal ? _anchorMax with { X = at } : _anchorMax with { Y = at };
        Area.SizeDelta = _sizeDelta;
    }
}
