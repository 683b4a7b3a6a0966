using System.Linq;

namespace Engine.Tests.Interface;

public class LayoutTests : InterfaceTest
{
    static Rect RectOf(RectTransform area)
    {
        // From the upper left corner of the parent, y downwards: how layouts are read.
        var parent = ((RectTransform)area.Parent!).Rect;
        var at = area.LocalPosition;
        return new(at.X + area.Rect.X - parent.X, parent.YMax - (at.Y + area.Rect.YMax), area.Rect.Width, area.Rect.Height);
    }

    static string Describe(LayoutGroup group) => string.Join(" | ", Enumerable.Range(0, group.Transform.ChildCount)
        .Select(i => RectOf((RectTransform)group.Transform.GetChild(i)))
        .Select(r => FormattableString.Invariant($"{r.X:0.#} {r.Y:0.#} {r.Width:0.#}x{r.Height:0.#}")));

    // A child is "min/preferred/flexible" of its width; all are 50 high.
    [Theory]
    [InlineData("0/100/0 0/200/0", 600, false, "10 10 100x50 | 130 10 200x50")]                   // room is left over
    [InlineData("0/100/1 0/200/0", 600, false, "10 10 360x50 | 390 10 200x50")]                   // one takes it
    [InlineData("0/100/1 0/200/3", 620, false, "10 10 170x50 | 200 10 410x50")]                   // both share it, 1 to 3
    [InlineData("0/100/0 0/200/0", 600, true, "10 10 230x50 | 260 10 330x50")]                    // everybody takes the same part
    [InlineData("50/100/0 100/200/0", 265, false, "10 10 75x50 | 105 10 150x50")]                 // too narrow: all give in evenly
    [InlineData("50/100/0 100/200/0", 100, false, "10 10 50x50 | 80 10 100x50")]                  // never below the minimum
    public void A_row_shares_its_width(string children, float width, bool expands, string expected)
    {
        var row = Place<HorizontalLayout>(new(0, 0, width, 200));
        (row.Padding, row.Spacing, row.ExpandsWidth) = (new(10), 20, expands);
        foreach (var child in children.Split(' '))
        {
            var n = child.Split('/').Select(float.Parse).ToArray();
            var element = Place<LayoutElement>(new(0, 0, 10, 10), row.Transform);
            element.Get<Image>()!.DestroyNow();
            (element.MinWidth, element.PreferredWidth, element.FlexibleWidth, element.PreferredHeight) = (n[0], n[1], n[2], 50);
        }
        Frame();
        Assert.Equal(expected, Describe(row));
    }

    [Theory]
    [InlineData(Alignment.UpperLeft, "0 0 100x40 | 0 50 60x40")]
    [InlineData(Alignment.MiddleCenter, "50 55 100x40 | 70 105 60x40")]
    [InlineData(Alignment.LowerRight, "100 110 100x40 | 140 160 60x40")]
    public void A_column_keeps_the_sizes_of_its_children_when_it_does_not_control_them(Alignment alignment, string expected)
    {
        var column = Place<VerticalLayout>(new(0, 0, 200, 200));
        (column.ControlsWidth, column.ControlsHeight, column.Spacing, column.ChildAlignment) = (false, false, 10, alignment);
        Place<Image>(new(0, 0, 100, 40), column.Transform);
        Place<Image>(new(7, 9, 60, 40), column.Transform);
        Frame();
        Assert.Equal(expected, Describe(column));
    }

    [Theory]
    [InlineData(GridConstraint.Flexible, 0, "0 0 50x30 | 60 0 50x30 | 120 0 50x30 | 0 35 50x30 | 60 35 50x30")]
    [InlineData(GridConstraint.Columns, 2, "0 0 50x30 | 60 0 50x30 | 0 35 50x30 | 60 35 50x30 | 0 70 50x30")]
    [InlineData(GridConstraint.Rows, 2, "0 0 50x30 | 60 0 50x30 | 120 0 50x30 | 0 35 50x30 | 60 35 50x30")]
    public void A_grid_fills_row_by_row(GridConstraint constraint, int count, string expected)
    {
        var grid = Place<GridLayout>(new(0, 0, 170, 200));
        (grid.CellSize, grid.Spacing, grid.Constraint, grid.ConstraintCount) = (new(50, 30), new(10, 5), constraint, count);
        for (var i = 0; i < 5; i++)
            Place<Image>(new(0, 0, 10, 10), grid.Transform);
        Frame();
        Assert.Equal(expected, Describe(grid));
    }

    [Fact]
    public void Hidden_and_ignored_children_take_no_room()
    {
        var row = Place<HorizontalLayout>(new(0, 0, 400, 100));
        (row.ControlsWidth, row.ControlsHeight) = (false, false);
        var images = Enumerable.Range(0, 3).Select(_ => Place<Image>(new(0, 0, 50, 50), row.Transform)).ToArray();
        images[0].DestroyNow();   // a bare rectangle counts as well
        var bare = row.Transform.GetChild(0).SceneObject;
        bare.SetActive(false);
        images[1].SceneObject.Add<LayoutElement>().IgnoresLayout = true;
        Frame();
        Assert.Equal(0, RectOf(images[2].Area).X);
        bare.SetActive(true);
        Frame();
        Assert.Equal(50, RectOf(images[2].Area).X);
    }

    [Fact]
    public void A_child_that_follows_its_content_has_its_place_in_the_row_from_the_first_frame()
    {
        var row = Place<HorizontalLayout>(new(0, 0, 400, 100));
        (row.ControlsWidth, row.ControlsHeight) = (false, false);
        var label = Place<LayoutElement>(new(0, 0, 10, 50), row.Transform);
        label.PreferredWidth = 120;
        label.SceneObject.Add<ContentSizeFitter>().Horizontal = FitMode.Preferred;
        Place<Image>(new(0, 0, 50, 50), row.Transform);
        Frame();
        Assert.Equal("0 0 120x50 | 120 0 50x50", Describe(row));
    }

    [Theory]
    [InlineData(100, "150 25 100x50")]
    [InlineData(600, "0 25 600x50")]
    public void A_short_row_stands_in_the_middle_of_its_window_and_a_long_one_begins_at_its_left(float width, string place)
    {
        var window = Place<Image>(new(0, 0, 400, 100));
        var row = Place<HorizontalLayout>(new(0, 0, 10, 100), window.Transform);
        (row.ControlsWidth, row.ControlsHeight, row.ChildAlignment) = (false, false, Alignment.MiddleCenter);
        row.SceneObject.Add<ContentSizeFitter>().Horizontal = FitMode.Fill;
        Place<Image>(new(0, 0, width, 50), row.Transform);
        Frame();
        Assert.Equal(place, Describe(row));
    }

    [Fact]
    public void A_wish_that_fails_spares_other_rows()
    {
        Place<HorizontalLayout>(new(0, 0, 400, 100)).SceneObject.Add<Broken>();
        var row = Place<HorizontalLayout>(new(0, 0, 400, 100));
        Place<LayoutElement>(new(0, 0, 10, 10), row.Transform).PreferredWidth = 120;
        Frame();
        Assert.StartsWith("0 0 120x", Describe(row));
        Assert.Single(Errors);
    }

    sealed class Broken : ContentSizeFitter
    {
        public override void SetLayoutHorizontal() => throw new InvalidOperationException("torn");
    }

    [Fact]
    public void A_panel_grows_with_the_text_inside_it_at_once_when_asked()
    {
        var panel = Place<VerticalLayout>(new(0, 0, 300, 10));
        panel.Padding = new(10);
        panel.ExpandsWidth = true;
        panel.SceneObject.Add<ContentSizeFitter>().Vertical = FitMode.Preferred;
        var text = Place<Text>(new(0, 0, 10, 10), panel.Transform);
        (text.FontSize, text.Content) = (20, "one line");
        var area = (RectTransform)panel.Transform;
        LayoutRebuild.Now(area);
        var oneLine = area.Rect.Height;
        text.Content = "one line that goes on in a second one";
        LayoutRebuild.Now(area);
        Assert.Equal(280, text.Area.Rect.Width, 3);
        Assert.Equal(oneLine - 20, (area.Rect.Height - 20) / 2, 2);
    }

    [Theory]
    [InlineData(1920, 1080, 1920, 1080)]
    [InlineData(1024, 768, 1920, 1440)]     // 4:3 adds height
    [InlineData(2560, 1080, 2560, 1080)]    // 21:9 adds width
    public void A_canvas_shows_all_of_its_reference_size_on_every_screen(int width, int height, float canvasWidth, float canvasHeight)
    {
        Screen.SetSize(width, height);
        var corner = Place<Image>(new(0, 0, 10, 10));
        Frame();
        Assert.Equal(canvasWidth, Canvas.Area.Rect.Width, 1);
        Assert.Equal(canvasHeight, Canvas.Area.Rect.Height, 1);
        // The lower left corner of the canvas is that of the screen.
        var seen = Camera.WorldToScreen(corner.Transform.Position);
        Assert.Equal(0, seen.X, 1);
        Assert.Equal(0, seen.Y, 1);
    }
}
