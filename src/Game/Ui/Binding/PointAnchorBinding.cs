using Binding;

namespace Game.Ui;

/// <summary>Hangs its rectangle on one point of the parent, at a part of its width or height.</summary>
public class PointAnchorBinding : AreaBinding<FloatProperty>
{
    public enum AnchorAxis
    {
        X = 0,
        Y = 1,
    }

    public AnchorAxis Axis;

    protected override void OnValueUpdated(bool instant)
    {
        float value = TypedProperty!.Value;
        var point = Axis == AnchorAxis.X ? Area.AnchorMin with { X = value } : Area.AnchorMin with { Y = value };
        Area.AnchorMax = point;
        Area.AnchorMin = point;
    }
}
