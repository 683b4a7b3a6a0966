namespace Binding;

/// <summary>
/// An element of a <see cref="ListProperty{T}"/>: what its view shows, whether the player can see it, and the events
/// of its life in the list. Templates bind to the fields of derived types, and to the three below.
/// </summary>
public class BaseListElementData : BaseBindingTarget, IComparable<BaseListElementData>
{
    readonly BoolProperty _visible = new();
    readonly BoolProperty _inScope = new();
    readonly BoolProperty _intersectViewportCenter = new();

    public event Action<BaseListElementData>? OnClick;

    public event Action<BaseListElementData>? OnBecameVisible;

    public event Action<BaseListElementData>? OnBecameInvisible;

    public event Action<BaseListElementData>? OnEnterScope;

    public event Action<BaseListElementData>? OnLeaveScope;

    /// <summary>
    /// Called when the element leaves the list, and only once. Who wants to hear of the next time as well has to ask again.
    /// </summary>
    public event Action<BaseListElementData>? OnRemove;

    public OffScreenModes OffScreenMode { get; private set; }

    /// <summary>How large the element is shown where no view is measured for it.</summary>
    public Vector2 Size { get; set; }

    /// <summary>Whether a list has measured the size and follows what it depends on, for as long as that list is open.</summary>
    internal bool IsSizeWatched { get; set; }

    /// <summary>The place that <see cref="ListProperty{T}.Sort()"/> gives the element: low numbers first.</summary>
    public virtual int Sort { get; set; }

    /// <summary>Whether some part of the element is in the window.</summary>
    public bool IsVisible => _visible.Value;

    /// <summary>Whether the element is in the window, or close enough to prepare for it.</summary>
    public bool IsInScope => _inScope.Value;

    public bool IntersectViewportCenter => _intersectViewportCenter.Value;

    public virtual int CompareTo(BaseListElementData? other) => other == null ? 1 : Sort.CompareTo(other.Sort);

    /// <summary>Called when the player has clicked the element's view.</summary>
    public void ClickFromUI() => OnClick?.Invoke(this);

    /// <summary>Called when the element has left its list: taken out, replaced or cleared away.</summary>
    public virtual void OnRemoved()
    {
        OnRemove?.Invoke(this);
        OnRemove = null;
    }

    /// <summary>Tells the element how it lies to the window. All places are along the axis of the list.</summary>
    /// <param name="scopeOffset">How far beyond the window the scope reaches.</param>
    public void UpdateOffScreen(float minViewport, float maxViewport, float minPosition, float maxPosition, float scopeOffset)
    {
        OffScreenMode = FindMode(minViewport, maxViewport, minPosition, maxPosition, scopeOffset);
        bool isInside = OffScreenMode == OffScreenModes.OnScreen;

        bool isVisible = isInside || (OffScreenMode & OffScreenModes.IntersectBorder) != 0;
        if (isVisible != _visible.Value)
        {
            _visible.Value = isVisible;
            (isVisible ? OnBecameVisible : OnBecameInvisible)?.Invoke(this);
        }

        bool isInScope = isInside || (OffScreenMode & OffScreenModes.AlmostOnScreen) != 0;
        if (isInScope != _inScope.Value)
        {
            _inScope.Value = isInScope;
            (isInScope ? OnEnterScope : OnLeaveScope)?.Invoke(this);
        }

        float center = (minViewport + maxViewport) / 2;
        _intersectViewportCenter.Value = minPosition < center && center < maxPosition;
    }

    static OffScreenModes FindMode(float minViewport, float maxViewport, float minPosition, float maxPosition, float scopeOffset)
    {
        var mode = OffScreenModes.OnScreen;
        float half = (maxPosition - minPosition) / 2;
        if (maxPosition > maxViewport)
        {
            mode |= OffScreenModes.HiddenByMaxBorder;
            if (minPosition < maxViewport)
                mode |= OffScreenModes.IntersectBorder;
            if (minPosition + half > maxViewport)
                mode |= OffScreenModes.HiddenCenterByMaxBorder;
            if (minPosition - scopeOffset <= maxViewport)
                mode |= OffScreenModes.AlmostOnScreen;
        }
        if (minPosition < minViewport)
        {
            mode |= OffScreenModes.HiddenByMinBorder;
            if (maxPosition > minViewport)
                mode |= OffScreenModes.IntersectBorder;
            if (maxPosition - half < minViewport)
                mode |= OffScreenModes.HiddenCenterByMinBorder;
            if (maxPosition + scopeOffset >= minViewport)
                mode |= OffScreenModes.AlmostOnScreen;
        }
        return mode;
    }
}

public class BaseIdentifiedListElementData : BaseListElementData
{
    int _id;

    public int Id { get => _id; set => _id = value; }
}
