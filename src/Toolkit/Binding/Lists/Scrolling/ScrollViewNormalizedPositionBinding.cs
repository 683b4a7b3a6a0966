using Core.Bindings.Components;
using Engine;

namespace Binding;

/// <summary>Follows how far the scroll view beside it is scrolled, as a number from 0 to 1, or sets it.</summary>
public class ScrollViewNormalizedPositionBinding : BaseBinding<InstantFloatProperty>
{
    public NormalizedPositionMode Mode;
    public ScrollOrientation Orientation;

    ScrollRect _scrollView = null!;

    protected override void OnWake()
    {
        _scrollView = Get<ScrollRect>()!;
        base.OnWake();
        if (Mode == NormalizedPositionMode.Write)
            _scrollView.Changed.Add(WritePosition);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (Mode == NormalizedPositionMode.Write)
            _scrollView.Changed.Remove(WritePosition);
    }

    void WritePosition(Vector2 position)
    {
        if (TypedProperty is { } property)
            property.Value = Orientation == ScrollOrientation.Vertical ? position.Y : position.X;
    }

    protected override void OnValueUpdated(bool instant)
    {
        if (TypedProperty is not { } property || Mode == NormalizedPositionMode.Write && !property.IsInstant)
            return;
        if (Orientation == ScrollOrientation.Vertical)
            _scrollView.VerticalNormalizedPosition = property.Value;
        else
            _scrollView.HorizontalNormalizedPosition = property.Value;
    }
}

public enum NormalizedPositionMode
{
    /// <summary>The property moves the view.</summary>
    Read = 0,

    /// <summary>The view is reported to the property, which moves it only by <see cref="InstantFloatProperty.SetInstant"/>.</summary>
    Write = 1,
}

public enum ScrollOrientation
{
    Horizontal = 0,
    Vertical = 1,
}
