/*
 * Tests a list with rows of different sizes that scrolls itself through a ScrollController,
 * without a scroll view around it. Open fills Rows if they are empty, builds the list switched
 * off, sets its fields by name, then activates it and ticks once; _content then belongs to the
 * newest list. Tests change Rows, the wheel, the pointer or ContentPosition, and read the result
 * from Seen, Top and the height of the content. Changes to the rows are seen after the next Tick,
 * so a test ticks before it compares.
 */
using System.Linq;
using Binding;
using Core.Bindings.Components;
using Engine;

namespace Toolkit.Tests.Bindings;

public class InfinityListBindingTests : ListTest
{
    /// <summary>
    /// Twenty rows of 50 make 1000, so in a window of 300 the position ends at 700.
    /// </summary>
    const string Alphabet = "ABCDEFGHIJKLMNOPQRST";

    RectTransform _content = null!;

    /// <summary>Rows are 50 high where the test says nothing else: six fit the window.</summary>
    InfinityListBinding Open(string names, Action<InfinityListBinding>? setUp = null, bool isVertical = true, params (string Field, object Value)[] fields)
    {
        // Rows that a test has prepared are kept and the names are ignored, which is why such
        // tests pass an empty text.
        if (Rows.Count == 0)
            Rows.Value = Make(names, 50);
        (var list, _content) = MakeList<InfinityListBinding>(isVertical, isScrolled: false);
        list.LayoutType = isVertical ? ListLayoutType.Vertical : ListLayoutType.Horizontal;
        list.ElementPrefab = MakeTemplate<CommonListElement>(isVertical ? new(400, 50) : new(50, 300), typeof(Image));
        // The list's own rectangle is the window. The named fields come after this and setUp after
        // them, so each can replace what was set before, and all of it happens while the list is
        // switched off.
        Author(list, "scrollController", new ScrollController { Content = _content, Viewport = (RectTransform)list.Transform });
        foreach (var (field, value) in fields)
            Author(list, field, value);
        setUp?.Invoke(list);
        list.SceneObject.SetActive(true);
        Tick();
        return list;
    }

    /// <summary>
    /// A wrong field name ends in an exception here, so a renamed field cannot go unnoticed.
    /// </summary>
    static void Author(object owner, string field, object? value) => AuthoredField.Find(owner.GetType(), field)!.Set(owner, value);

    /// <summary>The rows that have views, from the top down.</summary>
    string Seen => string.Concat(Enumerable.Range(0, _content.ChildCount).Select(_content.GetChild)
        .Where(child => child.SceneObject.IsActive).OrderByDescending(child => child.Position.Y).ThenBy(child => child.Position.X)
        .Select(child => child.Get<BaseListElement>()!.Data));

    /// <summary>The upper edge of a row on the screen.</summary>
    float Top(char name)
    {
        // The name must occur once and the row must have a view at the moment, otherwise this
        // throws.
        var row = (RectTransform)Rows.Single(row => row.Name == name.ToString()).LinkedSceneObject!.Transform;
        // Position is that of the pivot, and the distance to the edge has to be scaled with the
        // view.
        return row.Position.Y + row.Rect.YMax * row.WorldScale.Y;
    }

    /// <summary>
    /// At 60 the window reaches from 60 to 360: B, from 50 to 100, is the first row in it and H,
    /// from 350, the last. At 675 it begins within N, which starts at 650.
    /// </summary>
    [Theory]
    [InlineData(0, "ABCDEF")]
    [InlineData(50, "ABCDEFG")]     // a row that ends at the edge still counts as the first
    [InlineData(60, "BCDEFGH")]
    [InlineData(675, "NOPQRST")]
    public void Only_rows_in_the_window_have_views(float position, string expected)
    {
        var list = Open(Alphabet);
        list.ContentPosition = position;
        Tick();
        Assert.Equal((expected, 1000), (Seen, _content.Rect.Height));
        // At 60 the first row is B, and its edge is at 300 + 60 - 50 = 310, so 10 of it stick out
        // above the window.
        Assert.Equal(300 + position - (expected[0] - 'A') * 50, Top(expected[0]), 0.01f);
        Assert.Empty(Texts);
    }

    [Fact]
    public void Views_are_used_again()
    {
        var list = Open(Alphabet);
        for (int i = 0; i < 60; i++)
        {
            list.ContentPosition = i * 12;
            Tick();
        }
        // A window of six rows cuts at most seven, so eight leaves room for one spare view. Sixty
        // steps of 12 pass fourteen rows, which would show if views were not used again.
        Assert.True(_content.ChildCount <= 8, $"{_content.ChildCount} views");
    }

    [Theory]
    [InlineData("fill", "abc")]              // as a whole, without a word about any element
    [InlineData("value from nothing", "XY")]
    [InlineData("add", "ABX")]
    [InlineData("insert", "XAB")]
    [InlineData("remove", "B")]
    [InlineData("change", "XB")]
    [InlineData("swap", "BA")]
    [InlineData("move", "BA")]
    [InlineData("sort", "BA")]
    [InlineData("clear", "")]
    [InlineData("clear and add", "X")]
    public void Every_change_of_the_list_is_seen(string change, string expected)
    {
        Open("AB");
        var x = Make("X", 50)[0];
        switch (change)
        {
            case "fill": Rows.Fill(3, i => Make(((char)('a' + i)).ToString(), 50)[0]); break;
            // The Tick lets the list settle while it is empty, so the new rows do not arrive
            // together with the clearing.
            case "value from nothing": Rows.Clear(); Tick(); Rows.Value = Make("XY", 50); break;
            case "add": Rows.Add(x); break;
            case "insert": Rows.Insert(0, x); break;
            case "remove": Rows.RemoveAt(0); break;
            case "change": Rows[0] = x; break;
            // The same row objects in a new collection: their views must follow them to the new
            // places.
            case "swap": Rows.Value = [Rows[1], Rows[0]]; break;
            case "move": Rows.Move(0, 1); break;
            case "sort": Rows.Sort((a, b) => string.CompareOrdinal(b.Name, a.Name)); break;
            case "clear": Rows.Clear(); break;
            // Both changes fall into one frame, and the list must not stop at the empty state.
            case "clear and add": Rows.Clear(); Rows.Add(x); break;
        }
        Tick();
        // The content is as high as the rows that are left, and 0 when there are none.
        Assert.Equal((expected, expected.Length * 50), (Seen, _content.Rect.Height));
        for (int i = 0; i < expected.Length; i++)
            Assert.Equal(300 - i * 50, Top(expected[i]), 0.01f);
        // The flags on the rows must agree with the views, also for rows that came late.
        Assert.Equal(expected, string.Concat(Rows.Where(row => row.IsVisible)));
        Assert.Empty(Texts);
    }

    [Fact]
    public void What_the_player_looks_at_stays_when_rows_above_it_change()
    {
        var list = Open(Alphabet);
        list.ContentPosition = 420;
        Tick();
        float before = Top('J');
        Rows.Insert(0, Make("x", 77)[0]);
        Rows.RemoveAt(3);
        Tick();
        Assert.Equal(before, Top('J'), 0.01f);
        // The new row adds 77 above. After that index 3 is C, whose removal takes 50 away, so the
        // position moves by 27 from 420 to 447 and J stays where it was on the screen.
        Assert.Equal(447, list.ContentPosition, 0.01f);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_wheel_scrolls_with_and_without_an_anchor(bool allowSnapping)
    {
        var list = Open(Alphabet, fields: ("allowSnapping", allowSnapping));
        Wheel(-1);
        Tick(0.2f);
        // One notch moves the list by 120, with snapping or without it.
        Assert.Equal(120, list.ContentPosition, 0.5f);
        Wheel(1);
        Tick(0.2f);
        Assert.Equal(0, list.ContentPosition, 0.5f);
    }

    [Fact]
    public void The_wheel_leads_on_in_a_list_that_runs_to_the_right_or_upwards()
    {
        var rows = Make(Alphabet, 300);
        // A list to the right uses the width of a row. With 50 each, eight fit the 400 of the
        // window.
        foreach (var row in rows)
            row.Size = new(50, 300);
        Rows.Value = rows;
        var list = Open("", isVertical: false);
        Assert.Equal("ABCDEFGH", Seen);
        Wheel(-1);
        Assert.Equal(120, list.ContentPosition, 0.5f);
        // The first list must be gone before the second opens, as both would show the same Rows.
        list.SceneObject.DestroyNow();

        Rows.Value = Make(Alphabet, 50);
        list = Open("", fields: ("reverseMode", true));
        Assert.Equal("FEDCBA", Seen);
        // In reverse the first row lies at the bottom, so its upper edge is at 50. Later rows are
        // above it, and the wheel needs the other direction to reach them.
        Assert.Equal(50, Top('A'), 0.01f);
        Wheel(1);
        Assert.Equal(120, list.ContentPosition, 0.5f);
    }

    [Fact]
    public void A_drag_moves_the_list_and_lets_it_run_on()
    {
        var list = Open(Alphabet);
        Point(DeviceEventKind.MouseDown, 200, 50);
        // Moves up by 100 in small steps, which carries the content along by about as much and
        // gives it a speed for the release.
        for (int y = 60; y <= 150; y += 10)
            Point(DeviceEventKind.MouseMoved, 200, y);
        float held = list.ContentPosition;
        Assert.Equal(100, held, 10f);
        Point(DeviceEventKind.MouseUp, 200, 150);
        Tick(1);
        Assert.True(list.ContentPosition > held + 50);
    }

    [Fact]
    public void A_list_that_is_pulled_over_its_end_springs_back()
    {
        var list = Open(Alphabet);
        Point(DeviceEventKind.MouseDown, 200, 250);
        Point(DeviceEventKind.MouseMoved, 200, 150);
        Point(DeviceEventKind.MouseMoved, 200, 149);
        // Pulled downwards at the start the list goes before its first row, so the position turns
        // negative. The limit of 0 holds again once the button is released and a second has
        // passed.
        Assert.True(list.ContentPosition < -80);
        Tick(1);
        Point(DeviceEventKind.MouseUp, 200, 149);
        Tick(1);
        Assert.Equal(0, list.ContentPosition, 0.01f);
    }

    [Fact]
    public void A_locked_window_cannot_be_dragged()
    {
        var list = Open(Alphabet);
        Point(DeviceEventKind.MouseDown, 200, 50);
        Point(DeviceEventKind.MouseMoved, 200, 100);
        float before = list.ContentPosition;
        // Locked in the middle of a drag: neither the rest of this drag nor a new one may move the
        // list.
        Canvas.SceneObject.Add<CanvasGroup>().Interactable = false;
        Point(DeviceEventKind.MouseMoved, 200, 150);
        Point(DeviceEventKind.MouseUp, 200, 150);
        Point(DeviceEventKind.MouseDown, 200, 50);
        Point(DeviceEventKind.MouseMoved, 200, 100);
        Assert.InRange(list.ContentPosition, before, before + 40);   // what was left of its speed
    }

    /// <summary>
    /// Row 10 starts at 500, and its middle at 525 less half the window gives 375. Row 0 would need
    /// -125 and stays at 0, row 19 would need 825 and stops at 700.
    /// </summary>
    [Theory]
    [InlineData(10, 0, 375)]       // in the middle of the window
    [InlineData(0, 0, 0)]
    [InlineData(19, 0, 700)]
    [InlineData(10, -1, 375)]
    public void A_list_scrolls_to_an_element(int index, float time, float expected)
    {
        var list = Open(Alphabet);
        Rows.ScrollTo(index, time);
        // A negative time asks for the animated way: nothing has moved right after the call, and
        // the target is reached within 0.6 seconds.
        if (time < 0)
        {
            Assert.Equal(0, list.ContentPosition);
            Tick(0.3f);
            Assert.InRange(list.ContentPosition, 100, 375);
            Tick(0.3f);
        }
        Assert.Equal(expected, list.ContentPosition, 0.01f);
        // One more frame, to see that making the views does not shift the position.
        Tick();
        Assert.Contains(Alphabet[index], Seen);
        Assert.Equal(expected, list.ContentPosition, 0.01f);
    }

    [Fact]
    public void A_list_that_follows_its_end_does_so_until_the_player_scrolls_back()
    {
        var list = Open(Alphabet, fields: ("autoScroll", true));
        // Puts the list at its end, 700, from where it follows. The new row moves the end to 750,
        // and its removal moves it back.
        Rows.ScrollTo(19, 0);
        Rows.Add(Make("x", 50)[0]);
        Tick(1.2f);
        Assert.Equal(750, list.ContentPosition, 0.01f);
        Rows.RemoveAt(20);
        Tick();
        Assert.Equal(700, list.ContentPosition, 0.01f);

        // Two notches back lead from 700 to 460. The list is no longer at its end, so the next row
        // must leave the position alone.
        Wheel(2);
        Tick(0.5f);
        Rows.Add(Make("y", 50)[0]);
        Tick(1.2f);
        Assert.Equal(460, list.ContentPosition, 0.5f);
    }

    [Fact]
    public void The_scroll_bar_shows_and_moves_the_list_without_stopping_it()
    {
        var bar = Area("Bar", Canvas.Transform, default, default, default, new(20, 300)).SceneObject.Add<Scrollbar>();
        bar.Direction = SliderDirection.TopToBottom;
        // Replaces the controller that Open has set, this time with a scroll bar.
        var list = Open(Alphabet, list => Author(list, "scrollController",
            new ScrollController { Content = _content, Viewport = (RectTransform)list.Transform, Scrollbar = bar }));
        // The size of the handle is the visible part, 300 of 1000.
        Assert.Equal((0.3f, 1), (bar.Size, bar.Value));   // 1 is the upper end

        bar.Value = 0.5f;
        Tick();
        Tick();
        // Half of the way of 700. The second Tick shows that the list, which also writes to the
        // bar, does not push the value away.
        Assert.Equal(350, list.ContentPosition, 0.1f);
        Assert.Equal(0.5f, bar.Value, 0.001f);
    }

    [Fact]
    public void Rows_are_measured_with_their_own_template_and_again_when_they_grow()
    {
        var (small, tall) = (MakeGrowingTemplate(), MakeTemplate<CommonListElement>(new(400, 90)));
        Rows.Value = Make("ABC");
        // B gets the other template, with a fixed height of 90. Its label therefore has no effect:
        // 40 + 90 + 40 = 170.
        Rows[1].Kind.Value = RowKind.Tall;
        foreach (var row in Rows)
            row.Label.Value = "40";

        var list = OpenMixed(small, tall);
        Assert.Equal(170, _content.Rect.Height);
        Rows[0].Label.Value = "60";
        Tick();
        Assert.Equal(190, _content.Rect.Height);

        // Closed and opened again, by switching it off and by making a new one while the old one is still going.
        list.SceneObject.SetActive(false);
        // Changed while the list is switched off, so it has to measure the row again when it
        // opens: 50 + 90 + 40 = 180.
        Rows[0].Label.Value = "50";
        list.SceneObject.SetActive(true);
        Tick();
        Assert.Equal(180, _content.Rect.Height);
        // Now two lists show the same rows, and _content belongs to the copy. Destroying the older
        // one must not take the measuring away from the newer.
        var copy = OpenMixed(small, tall);
        Rows[0].Label.Value = "70";
        Tick();
        Assert.Equal(200, _content.Rect.Height);
        list.SceneObject.DestroyNow();
        Rows[0].Label.Value = "80";
        Tick();
        Assert.Equal(210, _content.Rect.Height);
        copy.SceneObject.DestroyNow();
        // No list is there to notice this change, so the next one must not rely on the size
        // measured before.
        Rows[0].Label.Value = "90";
        OpenMixed(small, tall);
        Assert.Equal(220, _content.Rect.Height);
    }

    [Fact]
    public void Rows_are_measured_though_the_list_was_closed_when_they_came_or_changed_their_places()
    {
        var list = OpenMixed(MakeGrowingTemplate(), MakeTemplate<CommonListElement>(new(400, 90)));
        Author(list, "autoScroll", true);
        list.SceneObject.SetActive(false);
        // The rows arrive, and a scroll is asked for, while the list is closed. On opening all
        // four are measured, 4 x 40 = 160.
        Rows.Fill(4, () => new Row { Name = "40" });
        Rows.ScrollTo(1, 0);
        list.SceneObject.SetActive(true);
        Tick();
        Assert.Equal(160, _content.Rect.Height);

        // Two of the old rows in turned order. A size belongs to its row and not to the index, so
        // the new label gives 70 + 40 = 110.
        Rows.Value = [Rows[3], Rows[2]];
        Tick();
        Rows[0].Label.Value = "70";
        Tick();
        Assert.Equal(110, _content.Rect.Height);
    }

    /// <summary>Makes a template whose copies are as high as the labels of their rows say.</summary>
    static CommonListElement MakeGrowingTemplate()
    {
        // The fitter gives the view the preferred height of its layout, and that comes from the
        // inner element, whose height the HeightBinding sets. Being in SizeAffectors ties this
        // binding to the size of the row.
        var template = MakeTemplate<CommonListElement>(new(400, 40), typeof(VerticalLayout), typeof(ContentSizeFitter));
        template.Get<ContentSizeFitter>()!.Vertical = FitMode.Preferred;
        var inner = new SceneObject("Inner", template.Transform, typeof(RectTransform), typeof(LayoutElement), typeof(HeightBinding));
        template.SizeAffectors.Add(inner.Get<HeightBinding>()!);
        return template;
    }

    InfinityListBinding OpenMixed(BaseListElement small, BaseListElement tall) => Open("", list =>
    {
        // Rows whose Kind is 1 get the tall template with the height of the prefab, the others the
        // small one. The template that Open has set is cleared, so the selector decides alone.
        var selector = list.SceneObject.Add<ListBindingPrefabSelector>();
        selector.SelectorProperty = "Kind";
        selector.Default = new() { Prefab = small };
        selector.Nodes = [new() { Element = 1, Descriptor = new() { Prefab = tall, SizeEvaluatorMode = ElementSizeMode.FixedFromPrefab } }];
        (list.ElementSelectorComponent, list.ElementPrefab) = (selector, null);
    });

    sealed class HeightBinding : BaseBinding<StringProperty>
    {
        /// <summary>
        /// The template is built from types, so the path is set here rather than by the test.
        /// </summary>
        public HeightBinding() => Path = "Label";

        /// <summary>
        /// A label that is no number throws, so rows with this template need a numeric one.
        /// </summary>
        protected override void OnValueUpdated(bool instant) => Get<LayoutElement>()!.PreferredHeight = float.Parse(TypedProperty!.Value!);
    }

    [Fact]
    public void A_row_that_is_said_to_have_changed_keeps_the_size_it_gave_itself()
    {
        Open("AB");
        Rows.MarkElementChanged(0);
        Tick();
        // Two rows of 50: the notice leads to a refresh and not to another size or a lost row.
        Assert.Equal(("AB", 100), (Seen, _content.Rect.Height));
    }

    [Fact]
    public void A_list_without_a_content_says_so_and_rests()
    {
        // Replaces the working controller by an empty one before the list is switched on. The list
        // then logs one message with its path and disables itself.
        var list = Open("AB", list => Author(list, "scrollController", new ScrollController()));
        Assert.False(list.Enabled);
        Assert.Equal(["Canvas/List.Content || Viewport cant be null"], Texts);
    }

    /// <summary>
    /// Fails for a single row while its view is being set up, to show what this does to the
    /// neighbours.
    /// </summary>
    sealed class PickyElement : CommonListElement
    {
        protected override void OnInit()
        {
            if (Data!.ToString() == "B")
                throw new InvalidOperationException("not this one");
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void One_row_that_fails_does_not_cost_the_others(bool isMeasured)
    {
        // With a size of 0 the rows bring no height of their own, and the selector's template has
        // to supply it.
        Rows.Value = Make("ABC", isMeasured ? 0 : 50);
        Open("", list =>
        {
            list.ElementPrefab = MakeTemplate<PickyElement>(new(400, 50));
            if (!isMeasured)
                return;
            var selector = list.SceneObject.Add<ListBindingPrefabSelector>();
            selector.Default = new() { Prefab = list.ElementPrefab };
            list.ElementSelectorComponent = selector;
        });
        // Added after the failure, to show that the list still takes changes.
        Rows.Add(Make("D", 50)[0]);
        Tick(3 * Frame);
        // B keeps its view and its place in spite of the exception, so there are four rows of 50.
        Assert.Equal(("ABCD", 200), (Seen, _content.Rect.Height));
        Assert.All(Texts, text => Assert.Contains("not this one", text));
        // The failure is reported, but not without end: three messages are the limit.
        Assert.InRange(Logged.Count, 1, 3);
    }
}
