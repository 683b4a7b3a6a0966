using Engine;

namespace SVCore;

/// <summary>
/// Gives the cells of the grid beside it such a size that the wanted number of columns or rows fills its rectangle. Wide and narrow screens
/// can have different rules.
/// </summary>
[Requires(typeof(GridLayout))]
public sealed class GridLayoutCellAdapter : Behaviour
{
    [Authored]
    public sealed class LayoutRules
    {
        /// <summary>The wanted number of columns; 0 keeps the width of the cells.</summary>
        public int TargetCols;

        /// <summary>The wanted number of rows; 0 keeps the height of the cells.</summary>
        public int TargetRows;

        public Vector2 Spacing;

        /// <summary>True shrinks the longer side of a cell to at most <see cref="AspectMax"/> times the other side.</summary>
        public bool AspectControl;

        public float AspectMax = 1;
        public GridConstraint Constraint;
        public int ConstraintCount;
    }

    /// <summary>The ratio of width to height above which the alternate rules are used; 0 to use them never.</summary>
    public float AspectForAlternateRules;

    public LayoutRules DefaultRules = new(), AlternateRules = new();

    public void Refresh()
    {
        if (Get<GridLayout>() is not { } grid || Transform is not RectTransform { Rect: var area })
            return;
        var isWide = AspectForAlternateRules != 0 && AspectForAlternateRules < area.Width / area.Height;
        var rules = isWide ? AlternateRules : DefaultRules;
        grid.Spacing = rules.Spacing;
        grid.Constraint = rules.Constraint;
        grid.ConstraintCount = rules.ConstraintCount;
        grid.CellSize = ClampAspect(rules, new(
            CellLength(rules.TargetCols, area.Width, rules.Spacing.X, grid.CellSize.X),
            CellLength(rules.TargetRows, area.Height, rules.Spacing.Y, grid.CellSize.Y)));
    }

    protected override void OnWake() => CoreHub.Events.OnScreenResolutionSwitched.AddListener(this, Refresh);

    protected override void OnStart() => Refresh();

    static float CellLength(int count, float room, float spacing, float present) =>
        count > 0 ? (room - spacing * (count - 1)) / count - spacing : present;

    static Vector2 ClampAspect(LayoutRules rules, Vector2 cell)
    {
        if (!rules.AspectControl)
            return cell;
        return cell.X > cell.Y * rules.AspectMax
            ? cell with { X = cell.Y * rules.AspectMax }
            : cell with { Y = Math.Min(cell.Y, cell.X * rules.AspectMax) };
    }
}
