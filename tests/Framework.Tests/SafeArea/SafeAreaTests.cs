/*
 * Checks how interface elements follow the shape of the screen and the parts of it that are
 * covered. The tests set the static Screen values, play frames so that the components can react,
 * and read the resulting anchors or sizes. Dispose resets the insets, which would otherwise reach
 * the next test.
 */
using Engine;
using SVCore;

namespace Framework.Tests.SafeArea;

public sealed class SafeAreaTests : InterfaceTest
{
    public SafeAreaTests() => CoreBehaviour.RegisterCoreUpdates();

    public override void Dispose()
    {
        Screen.Insets = default;
        base.Dispose();
    }

    /// <summary>
    /// Insets of 192 and 54 are 0.1 of 1920 and 0.05 of 1080. In Custom mode top and bottom are
    /// factors of that share, kept between 0 and 1: 0.5 gives 1 - 0.5 * 0.05 = 0.975, 2 counts as 1
    /// and gives 0.95, and -1 counts as 0.
    /// </summary>
    [Theory]
    [InlineData(SafeAreaMode.FullScale, 0, 0, 0.1f, 0.05f, 0.9f, 0.95f)]
    [InlineData(SafeAreaMode.VerticalScale, 0, 0, 0, 0.05f, 1, 0.95f)]
    [InlineData(SafeAreaMode.HorizontalScale, 0, 0, 0.1f, 0, 0.9f, 1)]
    [InlineData(SafeAreaMode.Custom, 0.5f, -1, 0, 0, 1, 0.975f)]
    [InlineData(SafeAreaMode.Custom, 2, 0, 0, 0, 1, 0.95f)]
    [InlineData(SafeAreaMode.Disabled, 1, 1, 0, 0, 1, 1)]
    public void Edges_go_to_where_nothing_covers_them(SafeAreaMode mode, float top, float bottom, float left, float lower, float right, float upper)
    {
        var area = Place<RectTransform>(default);
        area.Fill();
        var support = area.SceneObject.Add<SafeAreaSupport>();
        (support.Mode, support.Top, support.Bottom) = (mode, top, bottom);
        Assert.Equal(Vector2.Zero, area.AnchorMin);

        Screen.Insets = new(192, 54, 192, 54);
        PlayFrames(1);
        AssertNear(new(left, lower), area.AnchorMin);
        AssertNear(new(right, upper), area.AnchorMax);

        Screen.Insets = default;
        PlayFrames(1);
        AssertNear(Vector2.One, area.AnchorMax);

        // A disabled component must leave the anchors alone, so the new insets have no effect.
        support.Enabled = false;
        Screen.Insets = new(100);
        PlayFrames(1);
        AssertNear(Vector2.One, area.AnchorMax);
    }

    static void AssertNear(Vector2 expected, Vector2 actual) => Assert.True((expected - actual).Length() < 1e-4f, $"{actual} is not {expected}");

    [Theory]
    [InlineData(SafeAreaSpacer.Side.Top, 72)]
    [InlineData(SafeAreaSpacer.Side.Bottom, 102)]
    [InlineData(SafeAreaSpacer.Side.Left, 30)]
    public void A_spacer_is_as_large_as_what_is_covered_on_the_screen(SafeAreaSpacer.Side side, float pixels)
    {
        Canvas.ReferenceSize = new(960, 540);
        var spacer = Place<SafeAreaSpacer>(new(0, 0, 10, 10));
        spacer.Mode = side;
        Screen.Insets = new(30, 102, 0, 72);
        Screen.SetSize(960, 540);
        PlayFrames(2);
        Screen.SetSize(1920, 1080);   // two pixels for one unit
        PlayFrames(1);
        var size = ((RectTransform)spacer.Transform).SizeDelta;
        // 72 pixels become 36 units; only the axis of the chosen side changes, the other keeps its
        // 10.
        Assert.Equal(side == SafeAreaSpacer.Side.Left ? new(pixels / 2, 10) : new Vector2(10, pixels / 2), size);
    }

    [Fact]
    public void Cells_of_a_grid_fill_its_width_and_follow_the_shape_of_the_screen()
    {
        var adapter = Place<GridLayoutCellAdapter>(new(0, 0, 1000, 400));
        var grid = adapter.Get<GridLayout>()!;
        adapter.DefaultRules = new() { TargetCols = 4, Spacing = new(20), Constraint = GridConstraint.Columns, ConstraintCount = 4 };
        PlayFrames(1);
        Assert.Equal(new(215, 100), grid.CellSize);

        adapter.AspectForAlternateRules = 2;
        adapter.AlternateRules = new() { TargetCols = 2, TargetRows = 2, AspectControl = true };
        // The ratio of 1.9 lies below the limit of 2, so the alternate rules apply: two rows share
        // the height of 400, and the cell is a square of 200, not 500 wide.
        Screen.SetSize(1900, 1000);
        PlayFrames(1);
        Assert.Equal(new(200, 200), grid.CellSize);
    }
}
