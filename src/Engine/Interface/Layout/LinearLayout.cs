namespace Engine;

/// <summary>Places children in one line.</summary>
public abstract class LinearLayout : LayoutGroup
{
    [Authored] float _spacing;
    [Authored] bool _controlsWidth = true, _controlsHeight = true, _expandsWidth, _expandsHeight;

    public float Spacing { get => _spacing; set => Change(ref _spacing, value); }

    /// <summary>Whether children get the width that they ask for; otherwise they keep their own.</summary>
    public bool ControlsWidth { get => _controlsWidth; set => Change(ref _controlsWidth, value); }

    public bool ControlsHeight { get => _controlsHeight; set => Change(ref _controlsHeight, value); }

    /// <summary>Whether children share the width that is left over, whether they ask for it or not.</summary>
    public bool ExpandsWidth { get => _expandsWidth; set => Change(ref _expandsWidth, value); }

    public bool ExpandsHeight { get => _expandsHeight; set => Change(ref _expandsHeight, value); }

    /// <summary>The axis of the line: 0 for a row, 1 for a column.</summary>
    protected abstract int LineAxis { get; }

    bool Controls(int axis) => axis == 0 ? _controlsWidth : _controlsHeight;

    bool Expands(int axis) => axis == 0 ? _expandsWidth : _expandsHeight;

    LayoutWish WishOf(RectTransform child, int axis)
    {
        LayoutWish wish;
        if (Controls(axis))
            wish = LayoutSizes.Of(child, axis);
        else
        {
            var own = child.SceneObject.Get<ContentSizeFitter>()?.SizeOn(axis) ?? Along(child.SizeDelta, axis);
            wish = new(own, own, 0);
        }
        return Expands(axis) ? wish with { Flexible = Math.Max(wish.Flexible, 1) } : wish;
    }

    protected override LayoutWish Measure(int axis)
    {
        float min = 0, preferred = 0, flexible = 0;
        var isLine = axis == LineAxis;
        foreach (var child in Children)
        {
            var wish = WishOf(child, axis);
            if (isLine)
            {
                min += wish.Min + _spacing;
                preferred += wish.Preferred + _spacing;
                flexible += wish.Flexible;
            }
            else
            {
                min = Math.Max(min, wish.Min);
                preferred = Math.Max(preferred, wish.Preferred);
                flexible = Math.Max(flexible, wish.Flexible);
            }
        }
        if (isLine && Children.Count > 0)
        {
            min -= _spacing;
            preferred -= _spacing;
        }
        var insets = Insets(axis);
        return new(min + insets, Math.Max(min, preferred) + insets, flexible);
    }

    protected override void Arrange(int axis)
    {
        if (axis == LineAxis)
            ArrangeAlong(axis);
        else
            ArrangeAcross(axis);
    }

    void ArrangeAcross(int axis)
    {
        var room = Along(Area.Rect.Size, axis) - Insets(axis);
        foreach (var child in Children)
        {
            var wish = WishOf(child, axis);
            var size = wish.Preferred;
            if (Controls(axis))
                size = Math.Clamp(room, wish.Min, Math.Max(wish.Min, wish.Flexible > 0 ? room : wish.Preferred));
            child.PlaceAlong(axis, StartOf(axis, size), size);
        }
    }

    void ArrangeAlong(int axis)
    {
        var total = axis == 0 ? new LayoutWish(MinWidth, PreferredWidth, FlexibleWidth) : new(MinHeight, PreferredHeight, FlexibleHeight);
        var size = Along(Area.Rect.Size, axis);
        var spare = size - total.Preferred;
        var perShare = spare > 0 && total.Flexible > 0 ? spare / total.Flexible : 0;
        // Too little room: everybody gives up the same part of what is more than the minimum.
        var grown = total.Preferred > total.Min ? Math.Clamp((size - total.Min) / (total.Preferred - total.Min), 0, 1) : 1;
        var at = perShare > 0 ? Inset(axis) : StartOf(axis, Math.Clamp(size, total.Min, total.Preferred) - Insets(axis));
        foreach (var child in Children)
        {
            var wish = WishOf(child, axis);
            var length = wish.Min + (wish.Preferred - wish.Min) * grown + wish.Flexible * perShare;
            if (Controls(axis))
                child.PlaceAlong(axis, at, length);
            else
                child.PlaceAlong(axis, at + (length - wish.Preferred) * AlignmentOn(axis), wish.Preferred);
            at += length + _spacing;
        }
    }
}

public sealed class HorizontalLayout : LinearLayout
{
    protected override int LineAxis => 0;
}

public sealed class VerticalLayout : LinearLayout
{
    protected override int LineAxis => 1;
}
