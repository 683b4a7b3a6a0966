using Engine;

namespace SVCore;

/// <summary>Gives its rectangle the size that the content asks for, within limits.</summary>
public sealed class AdvancedContentSizeFitter : ContentSizeFitter
{
    public float MinWidth, MaxWidth = 100;
    public float MinHeight, MaxHeight = 100;

    /// <summary>True puts both anchors into the middle of the parent.</summary>
    public bool FixAnchors;

    RectTransform Area => (RectTransform)Transform;

    public override void SetLayoutHorizontal()
    {
        base.SetLayoutHorizontal();
        CenterAnchors();
        Area.SizeDelta = Area.SizeDelta with { X = Limit(Area.SizeDelta.X, MinWidth, MaxWidth) };
    }

    public override void SetLayoutVertical()
    {
        base.SetLayoutVertical();
        CenterAnchors();
        Area.SizeDelta = Area.SizeDelta with { Y = Limit(Area.SizeDelta.Y, MinHeight, MaxHeight) };
    }

    public override float? SizeOn(int axis)
    {
        if (base.SizeOn(axis) is not { } size)
            return null;
        return axis == 0 ? Limit(size, MinWidth, MaxWidth) : Limit(size, MinHeight, MaxHeight);
    }

    void CenterAnchors()
    {
        if (FixAnchors)
            Area.AnchorMin = Area.AnchorMax = new(0.5f);
    }

    /// <summary>Keeps a size within its limits. The minimum wins over a maximum that lies below it.</summary>
    static float Limit(float size, float min, float max) => size < min ? min : Math.Min(size, Math.Max(min, max));
}
