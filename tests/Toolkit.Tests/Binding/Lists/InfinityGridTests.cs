/*
 * Tests grids that make views for the cells in and near their window and move these views along
 * when scrolled. Open builds a grid of type T, sets its fields while it is switched off, then
 * activates it and lets time pass; it leaves the scrolled area in _content, which Views and the
 * tests read. The ordinary grid shows the stored Rows, while the virtual one asks Calendar to fill
 * a row when its cell needs it. Tests move _content, or call ScrollTo, then Tick, and compare
 * views, places and the recorded fills.
 */
using System.Linq;
using System.Reactive.Disposables;
using Binding;
using Engine;

namespace Toolkit.Tests.Bindings;

public class InfinityGridTests : ListTest
{
    sealed class Day : VirtualListElementData
    {
        public StringProperty Label = new();
    }

    /// <summary>
    /// Holds a count instead of stored rows. Bound lists the indices that were filled and Unbound
    /// counts those that were let go, so a test can see how much work scrolling causes.
    /// </summary>
    sealed class Calendar : BaseBindingBehaviourTarget
    {
        public VirtualListProperty<Day> Rows;
        public readonly List<int> Bound = [];
        public int Unbound;

        /// <summary>
        /// Made in the constructor, since a field initializer cannot refer to the instance method
        /// Fill.
        /// </summary>
        public Calendar() => Rows = new(Fill);

        void Fill(int index, Day? day)
        {
            // Throws before the index is recorded, so 13 is missing from Bound although its cell
            // is asked for.
            if (index == 13)
                throw new InvalidOperationException("no such day");
            Bound.Add(index);
            day!.Label.Value = $"{index}.";
            // Runs when the row gives up this data, which is how Unbound learns of it.
            day.UnbindDisposables.Add(Disposable.Create(() => Unbound++));
        }
    }

    /// <summary>
    /// Set by whatever opened the last grid, so Views is usable only after that.
    /// </summary>
    RectTransform _content = null!;

    /// <summary>Four columns of 100 x 100 in a window of 400 x 300: five lines of views.</summary>
    T Open<T>(Action<T>? setUp = null, bool isVertical = true) where T : Core.Bindings.Components.BaseBinding
    {
        (var grid, _content) = MakeList<T>(isVertical);
        // T is known here only as a BaseBinding, so the fields are found by name. A vertical grid
        // has four cells in a line, a horizontal one three.
        AuthoredField.Find(typeof(T), "columns")!.Set(grid, 4);
        AuthoredField.Find(typeof(T), "rows")!.Set(grid, 3);
        AuthoredField.Find(typeof(T), "layoutType")!.Set(grid, isVertical ? ListLayoutType.Vertical : ListLayoutType.Horizontal);
        if (grid is InfinityGridListBinding list)
            list.ElementPrefab = MakeTemplate<CommonListElement>(new(100));
        if (grid is InfinityVirtualGridListBinding rows)
            rows.ElementPrefab = MakeTemplate<VirtualListElement>(new(100));
        // Runs after the defaults, so a test can replace them, and before the grid is switched on,
        // so it starts with the final settings.
        setUp?.Invoke(grid);
        grid.SceneObject.SetActive(true);
        Tick();
        return grid;
    }

    (InfinityVirtualGridListBinding Grid, Calendar Calendar) OpenCalendar(int count, Action<InfinityVirtualGridListBinding>? setUp = null)
    {
        // Shop has to go first, so that the grid finds the calendar as its target and not the old
        // model.
        Shop.DestroyNow();
        var calendar = Canvas.SceneObject.Add<Calendar>();
        calendar.Rows.Count = count;
        return (Open(setUp), calendar);
    }

    /// <summary>
    /// Leaves out children that are switched off, so the number can be smaller than ChildCount.
    /// </summary>
    Transform[] Views => [.. Enumerable.Range(0, _content.ChildCount).Select(_content.GetChild).Where(view => view.SceneObject.ActiveSelf)];

    [Theory]
    [InlineData(true, 0, 0, 19)]
    [InlineData(true, 130, 4, 23)]       // the first line is not seen any more
    [InlineData(true, 9700, 380, 399)]
    [InlineData(false, 250, 6, 23)]      // lines of three, to the right
    public void Cells_in_the_window_have_views_at_their_places(bool isVertical, float position, int first, int last)
    {
        Rows.Fill(400, i => new Row { Name = $"{i}" });
        Open<InfinityGridListBinding>(isVertical: isVertical);
        // 400 cells make 100 lines of four, or 134 lines of three with the last one not full.
        Assert.Equal(isVertical ? 10_000 : 13_400, isVertical ? _content.Rect.Height : _content.Rect.Width);
        _content.AnchoredPosition = isVertical ? new(0, position) : new(-position, 0);
        Tick();

        var shown = Views.ToDictionary(view => int.Parse(view.Get<CommonListElement>()!.Data!.ToString()!), view => view);
        Assert.Equal(Enumerable.Range(first, last - first + 1), shown.Keys.Order());
        Assert.All(shown, pair =>
        {
            var place = (RectTransform)pair.Value;
            // The upper left corner. Position is that of the pivot and Rect is relative to it.
            var corner = new Vector2(place.Position.X + place.Rect.X, place.Position.Y + place.Rect.YMax);
            var expected = isVertical
                ? new Vector2(pair.Key % 4 * 100, 300 + position - pair.Key / 4 * 100)
                : new Vector2(pair.Key / 3 * 100 - position, 300 - pair.Key % 3 * 100);
            Assert.True(Vector2.Distance(expected, corner) < 0.01f, $"{pair.Key} is at {corner}, not {expected}");
        });
        // Being visible is narrower than having a view: at 130 cells 20 to 23 have views, but
        // their line starts at 500, below the window's end at 430.
        Assert.All(Rows, row => Assert.Equal(IsInWindow(int.Parse(row.Name)), row.IsVisible));
        Assert.Empty(Texts);

        bool IsInWindow(int index)
        {
            int line = index / (isVertical ? 4 : 3);
            return line * 100 + 100 > position && line * 100 < position + (isVertical ? 300 : 400);
        }
    }

    [Fact]
    public void The_last_line_may_be_short()
    {
        Rows.Value = Make("ABCDEF");
        int told = 0;
        var grid = Open<InfinityGridListBinding>(grid => grid.OnElementsCountChanged += () => told++);
        // The two free places of the second line get no views, not even hidden ones.
        Assert.Equal((6, 6, 1), (Views.Length, _content.ChildCount, told));
        Rows.Add(Make("G")[0]);
        Rows.RemoveAt(0);
        Rows[0] = Make("X")[0];
        Tick();
        // Sorted, because the order of the children need not be the order of the cells.
        Assert.Equal("CDEFGX", string.Concat(Views.Select(view => view.Get<CommonListElement>()!.Data!.ToString()).Order()));
        Assert.Equal(50, Rows[0].LinkedSceneObject!.Transform.Position.X, 0.01f);
        // One call from the opening and three since, as many as there were changes. The
        // replacement counts too, though the length stays 6.
        Assert.Equal(4, told);
        Assert.True(grid.Enabled);
    }

    [Fact]
    public void A_grid_without_a_window_shows_all_and_stays_where_it_hangs()
    {
        Rows.Value = Make("ABCDEFG");
        var grid = MakeList<InfinityGridListBinding>(isScrolled: false).List;
        var area = (RectTransform)grid.Transform;
        (grid.ElementPrefab, area.AnchoredPosition) = (MakeTemplate<CommonListElement>(new(100)), new(50, -80));
        grid.SceneObject.SetActive(true);
        Tick();
        // Without a scrolled area the grid has no position to control, so it must leave its own
        // alone.
        Assert.Equal(new Vector2(50, -80), area.AnchoredPosition);
        Assert.All(Rows, row => Assert.True(row.LinkedSceneObject!.IsActive));
    }

    [Fact]
    public void A_changed_element_is_shown_by_the_view_of_its_cell_after_scrolling_too()
    {
        Rows.Fill(100, i => new Row { Name = $"{i}" });
        Open<InfinityGridListBinding>();
        _content.AnchoredPosition = new(0, 150);
        Tick();
        // Cell 20 had no view at the start and came in with the scrolling. The replacement must
        // find the view by the present cell, and its neighbour 21 must keep its own data. No Tick
        // is needed for that.
        var view = Rows[20].LinkedSceneObject;
        Rows[20] = new Row { Name = "new" };
        Assert.Same(view, Rows[20].LinkedSceneObject);
        Assert.Equal("21", Rows[21].LinkedSceneObject!.Get<CommonListElement>()!.Data!.ToString());
    }

    [Fact]
    public void Rows_are_filled_only_when_they_come_into_the_window()
    {
        var (_, calendar) = OpenCalendar(100_000);
        Assert.Equal(Enumerable.Range(0, 20).Where(i => i != 13), calendar.Bound);
        Assert.Contains("no such day", Assert.Single(Texts));   // which cost only that one
        Assert.Equal("0.", calendar.Rows.GetElementData(0)!.Label.Value);

        calendar.Bound.Clear();
        _content.AnchoredPosition = new(0, 110);
        Tick();
        Assert.Equal([20, 21, 22, 23], calendar.Bound);
        Assert.Equal(4, calendar.Unbound);
        Assert.Null(calendar.Rows.GetElementData(0));

        calendar.Bound.Clear();
        calendar.Rows.Invalidate();
        Tick();
        // All 20 cells from 4 to 23 are filled anew, and 13 fails again.
        Assert.Equal(19, calendar.Bound.Count);
        calendar.Rows.Count = 2;
        // Two cells are lower than the window, so the position has to return to 0, for which a
        // second is allowed.
        Tick(1);
        Assert.Equal(2, Views.Length);
        Assert.Equal(0, _content.AnchoredPosition.Y, 0.01f);
    }

    [Fact]
    public void A_grid_that_opens_is_complete_in_the_same_frame()
    {
        var (grid, calendar) = OpenCalendar(50, grid => grid.PreloadLines = 1);
        // Seven lines of four instead of five, because of the preloaded lines.
        Assert.Equal(28, _content.ChildCount);
        grid.SceneObject.DestroyNow();
        calendar.Bound.Clear();
        calendar.Run(OpenNextFrame());
        Tick();
        // Cells 0 to 27 without 13, after a single Tick. The new grid is opened from inside a
        // running coroutine and must still be filled in that frame.
        Assert.Equal(27, calendar.Bound.Count);

        System.Collections.IEnumerator OpenNextFrame()
        {
            (var list, _content) = MakeList<InfinityVirtualGridListBinding>();
            list.ElementPrefab = MakeTemplate<VirtualListElement>(new(100));
            (list.Columns, list.PreloadLines) = (4, 1);
            list.SceneObject.SetActive(true);
            // Makes the method an iterator, so its body runs when the coroutine is stepped and not
            // when it is called.
            yield break;
        }
    }

    [Fact]
    public void Clicks_on_rows_reach_the_list()
    {
        var (_, calendar) = OpenCalendar(10);
        var clicked = new List<int>();
        calendar.Rows.OnClick += day => clicked.Add(day!.Index);
        calendar.Rows.GetElementData(7)!.LinkedSceneObject!.Get<VirtualListElement>()!.ButtonClickHandler();
        Assert.Equal([7], clicked);
    }

    /// <summary>The lines are 100 high, the window 300.</summary>
    [Theory]
    [InlineData(40, 0.5f, 900)]
    [InlineData(40, 0, 1000)]
    [InlineData(40, 1, 800)]
    [InlineData(0, 0.5f, 0)]
    [InlineData(399, 0, 9700)]
    public void A_grid_scrolls_to_a_cell(int index, float pivot, float expected)
    {
        Rows.Fill(400, i => new Row { Name = $"{i}" });
        Open<InfinityGridListBinding>(grid => grid.AutoScrollPivot = pivot);
        Rows.ScrollTo(index, 0);
        Assert.Equal(expected, _content.AnchoredPosition.Y);
        Assert.True(Rows[index].IsVisible);

        Rows.ScrollTo(0, 0);
        // Without a time the scrolling is animated: still under way after 0.4 seconds, there after
        // 1.05.
        Rows.ScrollTo(index);
        Tick(0.4f);
        Assert.InRange(_content.AnchoredPosition.Y, 0, expected * 0.95f);
        Tick(0.65f);
        Assert.Equal(expected, _content.AnchoredPosition.Y, 0.01f);
    }

    [Fact]
    public void The_wheel_stops_a_grid_that_scrolls_by_itself()
    {
        Rows.Fill(400, i => new Row { Name = $"{i}" });
        var grid = Open<InfinityGridListBinding>();
        // Lets the wheel hit the grid's image.
        grid.SceneObject.Get<Image>()!.RaycastTarget = true;
        Rows.ScrollTo(200);
        Tick(0.3f);
        Wheel(-1);
        float rest = _content.AnchoredPosition.Y;
        Tick(1);
        Assert.Equal(rest, _content.AnchoredPosition.Y, 0.01f);
        // Above 100 the grid had set off, and below 4000 it was stopped well before cell 200,
        // whose line is at 5000.
        Assert.InRange(rest, 100, 4000);
    }
}
