using Engine;

namespace SVCore;

/// <summary>A grid whose cells grow until they fill the rectangle along one axis; the constraint says how many there are.</summary>
public sealed class ExpandGridLayoutGroup : GridLayout
{
    public enum AxisEnum
    {
        X = 0,
        Y = 1,
    }

    public enum RatioModeEnum
    {
        /// <summary>The other side of the cells stays as it is.</summary>
        Free = 0,

        /// <summary>The other side of the cells follows from <see cref="CellRatio"/>.</summary>
        Fixed = 1,
    }

    /// <summary>The axis along which the cells grow.</summary>
    public AxisEnum ExpandAxis;

    public RatioModeEnum RationMode;

    /// <summary>The other side of the cells, divided by the side that grows.</summary>
    public float CellRatio = 1;

    /// <summary>Fits the cells into a rectangle, which need not be that of the grid.</summary>
    public void UpdateCellSize(Rect rect)
    {
        var isRow = ExpandAxis == AxisEnum.X;
        var room = isRow ? rect.Width - Padding.Horizontal : rect.Height - Padding.Vertical;
        var gap = isRow ? Spacing.X : Spacing.Y;
        var side = (room - gap * (ConstraintCount - 1)) / ConstraintCount;
        var other = isRow ? CellSize.Y : CellSize.X;
        if (RationMode == RatioModeEnum.Fixed)
            other = side * CellRatio;
        CellSize = isRow ? new(side, other) : new(other, side);
    }

    public override void SetLayoutHorizontal()
    {
        UpdateCellSize(Area.Rect);
        base.SetLayoutHorizontal();
    }

    public override void SetLayoutVertical()
    {
        UpdateCellSize(Area.Rect);
        base.SetLayoutVertical();
    }
}
