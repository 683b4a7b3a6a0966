/*
 * Checks layout components by placing them on the test canvas, letting a frame pass where sizes
 * must be computed, and comparing rectangles. Further tests cover which overlapping element
 * receives a click, and the removal of edit-time objects when a template is copied. The Children
 * extension at the end serves that last test.
 */
using Engine;
using SVCore;

namespace Framework.Tests.Controls;

public class LayoutTests : InterfaceTest
{
    /// <summary>
    /// Content of 250 is cut to the maximum of 100, and 40 passes unchanged because the minimum is
    /// 0.
    /// </summary>
    [Theory]
    [InlineData(250, 0, 100, 100)]
    [InlineData(250, 300, 100, 300)]   // the minimum wins
    [InlineData(40, 0, 100, 40)]
    public void A_size_follows_the_content_within_its_limits(float content, float min, float max, float width)
    {
        var box = Place<LayoutElement>(new(0, 0, 10, 10));
        (box.PreferredWidth, box.PreferredHeight) = (content, 30);
        var fitter = box.SceneObject.Add<AdvancedContentSizeFitter>();
        (fitter.Horizontal, fitter.Vertical) = (FitMode.Preferred, FitMode.Preferred);
        (fitter.MinWidth, fitter.MaxWidth, fitter.FixAnchors) = (min, max, true);
        PlayFrames(1);
        var area = (RectTransform)box.Transform;
        Assert.Equal(new Vector2(width, 30), area.Rect.Size);
        // With FixAnchors set, both anchors end in the centre, so the size no longer depends on
        // the parent's.
        Assert.Equal((new(0.5f), new(0.5f)), (area.AnchorMin, area.AnchorMax));
    }

    /// <summary>
    /// Along X, 320 less 20 padding and two gaps of 5 leaves 290, or 96.67 for each of 3 columns;
    /// along Y, 190 / 3 = 63.33. Free keeps the other side at the cell size of 70, while Fixed
    /// makes it half of the grown side: 48.33 or 31.67.
    /// </summary>
    [Theory]
    [InlineData(ExpandGridLayoutGroup.AxisEnum.X, ExpandGridLayoutGroup.RatioModeEnum.Free, 96.67f, 70)]
    [InlineData(ExpandGridLayoutGroup.AxisEnum.X, ExpandGridLayoutGroup.RatioModeEnum.Fixed, 96.67f, 48.33f)]
    [InlineData(ExpandGridLayoutGroup.AxisEnum.Y, ExpandGridLayoutGroup.RatioModeEnum.Fixed, 31.67f, 63.33f)]
    public void Cells_grow_until_they_fill_one_axis(ExpandGridLayoutGroup.AxisEnum axis, ExpandGridLayoutGroup.RatioModeEnum ratio, float width, float height)
    {
        var grid = Place<ExpandGridLayoutGroup>(new(0, 0, 320, 220));
        (grid.Constraint, grid.ConstraintCount) = (axis == ExpandGridLayoutGroup.AxisEnum.X ? GridConstraint.Columns : GridConstraint.Rows, 3);
        (grid.Padding, grid.Spacing, grid.CellSize) = (new(10), new(5), new(70));
        (grid.ExpandAxis, grid.RationMode, grid.CellRatio) = (axis, ratio, 0.5f);
        // One child is enough, since the division by 3 comes from ConstraintCount and not from the
        // number of children.
        var cell = Place<Image>(new(0, 0, 1, 1), grid.Transform);
        PlayFrames(1);
        Assert.Equal(width, cell.Area.Rect.Width, 0.01f);
        Assert.Equal(height, cell.Area.Rect.Height, 0.01f);
    }

    [Fact]
    public void Touches_go_through_ignored_pictures_and_meet_invisible_areas()
    {
        var clicks = new List<string>();
        void Listen(Component at, string name)
        {
            var button = at.SceneObject.Add<Button>();
            button.Clicked.Add(() => clicks.Add(name));
        }
        Listen(Place<Image>(new(0, 0, 500, 500)), "behind");
        Listen(Place<UIRaycastTarget>(new(0, 0, 100, 100)), "area");
        Listen(Place<Image>(new(0, 0, 300, 300)), "sticker");
        // Child 2 is the sticker, placed last and therefore on top. At (50, 50) the click falls
        // through it to the area, at (200, 200) to the picture behind.
        Canvas.Transform.GetChild(2).SceneObject.Add<UIRaycastIgnore>();
        Click(new(50, 50));
        Click(new(200, 200));
        Assert.Equal(["area", "behind"], clicks);
    }

    [Fact]
    public void What_only_helps_editors_is_gone_before_the_first_frame()
    {
        var template = new SceneObject("Window");
        // The template is inactive while it is built, and only the copy is activated. No frame is
        // played, so the note must vanish during the copying itself, without harming the
        // template's own note.
        template.SetActive(false);
        var note = new SceneObject("Note", template.Transform, typeof(EditTimeComponent));
        _ = new SceneObject("Title", template.Transform);
        var window = template.Copy(null, active: true);
        Assert.Equal("Title", Assert.Single(window.Transform.Children()).Name);
        Assert.True(note.IsAlive());
    }
}

static class TransformChildren
{
    /// <summary>
    /// Yields direct children lazily and reads ChildCount at each step, so the hierarchy should not
    /// change during the enumeration.
    /// </summary>
    public static IEnumerable<Transform> Children(this Transform t)
    {
        for (var i = 0; i < t.ChildCount; i++)
            yield return t.GetChild(i);
    }
}
