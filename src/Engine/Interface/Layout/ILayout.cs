namespace Engine;

/// <summary>
/// Says what room a component would like. Negative values are no wish: another component on the same object may have one.
/// Of several wishes that of the highest priority counts, of equal ones the largest.
/// </summary>
public interface ILayoutElement
{
    float MinWidth { get; }
    float PreferredWidth { get; }

    /// <summary>The share of the width that is left over, relative to the neighbours.</summary>
    float FlexibleWidth { get; }
    float MinHeight { get; }
    float PreferredHeight { get; }
    float FlexibleHeight { get; }
    int LayoutPriority { get; }

    /// <summary>Called before the widths are read, when those of the children are known.</summary>
    void CalculateLayoutHorizontal() { }

    /// <summary>Called before the heights are read, when all widths are final.</summary>
    void CalculateLayoutVertical() { }
}

/// <summary>Places rectangles: first all widths from the outside in, then all heights.</summary>
public interface ILayoutController
{
    void SetLayoutHorizontal();
    void SetLayoutVertical();
}

/// <summary>A controller of its own rectangle, not of its children; it goes before those that place children.</summary>
public interface ILayoutSelfController : ILayoutController;

/// <summary>Says whether its object takes no part in the layout of the parent.</summary>
public interface ILayoutIgnorer
{
    bool IgnoresLayout { get; }
}
