namespace Engine;

public enum GridConstraint
{
    /// <summary>The grid has as many columns as fit.</summary>
    Flexible = 0,
    Columns = 1,
    Rows = 2,
}

/// <summary>Places children in equal cells, row by row.</summary>
public class GridLayout : LayoutGroup
{
    [Authored] Vector2 _cellSize = new(100), _spacing;
    [Authored] GridConstraint _constraint;
    [Authored] int _constraintCount = 2;

    public Vector2 CellSize { get => _cellSize; set => Change(ref _cellSize, value); }

    public Vector2 Spacing { get => _spacing; set => Change(ref _spacing, value); }

    public GridConstraint Constraint
    {
        get => _constraint;
        set
        {
            _constraint = value;
            SetDirty();
        }
    }

    public int ConstraintCount { get => _constraintCount; set => Change(ref _constraintCount, Math.Max(1, value)); }

    protected override LayoutWish Measure(int axis)
    {
        var count = Children.Count;
        if (axis == 0)
        {
            var (least, most) = _constraint switch
            {
                GridConstraint.Columns => (_constraintCount, _constraintCount),
                GridConstraint.Rows => (DivideUp(count, _constraintCount), DivideUp(count, _constraintCount)),
                _ => (1, (int)MathF.Ceiling(MathF.Sqrt(count))),
            };
            return new(Length(0, least), Length(0, most), 0);
        }
        var rows = DivideUp(count, Columns());
        return new(Length(1, rows), Length(1, rows), 0);
    }

    protected override void Arrange(int axis)
    {
        var columns = Columns();
        var rows = DivideUp(Children.Count, columns);
        var used = axis == 0 ? Math.Min(columns, Children.Count) : rows;
        var (cell, gap) = (Along(_cellSize, axis), Along(_spacing, axis));
        var start = StartOf(axis, Length(axis, used) - Insets(axis));
        for (var i = 0; i < Children.Count; i++)
        {
            var at = axis == 0 ? i % columns : i / columns;
            Children[i].PlaceAlong(axis, start + at * (cell + gap), cell);
        }
    }

    int Columns()
    {
        switch (_constraint)
        {
            case GridConstraint.Columns:
                return _constraintCount;
            case GridConstraint.Rows:
                return Math.Max(1, DivideUp(Children.Count, _constraintCount));
        }
        var step = _cellSize.X + _spacing.X;
        if (step <= 0)
            return Math.Max(1, Children.Count);
        return Math.Max(1, (int)MathF.Floor((Area.Rect.Width - Padding.Horizontal + _spacing.X + 0.001f) / step));
    }

    float Length(int axis, int cells)
    {
        if (cells == 0)
            return Insets(axis);
        return Insets(axis) + cells * (Along(_cellSize, axis) + Along(_spacing, axis)) - Along(_spacing, axis);
    }

    static int DivideUp(int a, int b) => (a + b - 1) / b;
}
