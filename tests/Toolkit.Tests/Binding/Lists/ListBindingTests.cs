/*
 * Drives a ListBinding from outside: a test changes Rows and then reads names, positions or events
 * back from the children of the content. Open builds the usual scene, rows of 100 by 100 in a
 * content that grows along the scroll axis, switches the list on and runs one frame; OpenAnimated
 * does the same with an Animator on the template. The pointer tests send device events and let
 * time pass with Tick, so press, wait, move and release must keep their order. The expected
 * numbers rest on a window 300 high.
 */
using System.Linq;
using Binding;
using Engine;

namespace Toolkit.Tests.Bindings;

public class ListBindingTests : ListTest
{
    (ListBinding List, RectTransform Content) Open<T>(string names, bool isVertical = true, Action<ListBinding>? setUp = null, params Type[] components)
        where T : BaseListElement
    {
        Rows.Value = Make(names);
        var (list, content) = MakeList<ListBinding>(isVertical);
        LinearLayout layout = isVertical ? content.SceneObject.Add<VerticalLayout>() : content.SceneObject.Add<HorizontalLayout>();
        (layout.ControlsWidth, layout.ControlsHeight) = (false, false);
        // The content takes its preferred length along the scroll axis alone, so it follows the
        // number of rows: ten rows make 1000, which leaves 700 to scroll.
        var fitter = content.SceneObject.Add<ContentSizeFitter>();
        (fitter.Horizontal, fitter.Vertical) = isVertical ? (FitMode.Free, FitMode.Preferred) : (FitMode.Preferred, FitMode.Free);
        // The template has to be set before setUp runs, since OpenAnimated puts its Animator on
        // it, and both come before activation so that the first views are made from the finished
        // template.
        list.ElementPrefab = MakeTemplate<T>(new(100, 100), components);
        setUp?.Invoke(list);
        list.SceneObject.SetActive(true);
        Tick();
        return (list, content);
    }

    /// <summary>
    /// Needs exactly one row of that name, as Single throws on none or several, and the row must
    /// have a view at that moment.
    /// </summary>
    BaseListElement View(char name) => Rows.Single(row => row.Name == name.ToString()).LinkedSceneObject!.Get<BaseListElement>()!;

    /// <summary>
    /// What counts is the index: from ABC to XBC, B and C stay at 1 and 2 and keep their views,
    /// while in AXBC they shift by one and the case claims nothing but A.
    /// </summary>
    [Theory]
    [InlineData("ABC", "XBC", "BC")]    // the new view has to come before those that stay
    [InlineData("ABC", "AXBC", "A")]
    [InlineData("ABC", "AB", "AB")]
    [InlineData("", "AB", "")]
    [InlineData("AB", "", "")]
    public void Views_survive_while_their_element_keeps_its_place(string before, string after, string kept)
    {
        var (list, content) = Open<CommonListElement>(before);
        var elements = Rows.ToDictionary(row => row.Name);
        var views = Rows.Where(row => kept.Contains(row.Name)).ToDictionary(row => row, row => row.LinkedSceneObject);
        int told = 0;
        list.OnElementsCountChanged += () => told++;

        // Known names bring back the same Row objects, because a new Row with an old name would be
        // another element and could not keep its view.
        Rows.Fill(after.Length, i => elements.GetValueOrDefault(after[i].ToString()) ?? new Row { Name = after[i].ToString() });
        Assert.Equal(after, Shown(content));
        Assert.Equal(1, told);
        Assert.All(views, pair => Assert.Same(pair.Value, pair.Key.LinkedSceneObject));
        Tick();
        // The names have to be right at once, but the children are counted after a frame; a view
        // left behind would make the count too high.
        Assert.Equal(after.Length, content.ChildCount);
    }

    /// <summary>
    /// ABC with D added and X put in at 1 gives AXBCD. Moving index 3 to 0 brings C to the front,
    /// removing index 1 drops A, Y then takes the place of C, and sorting ends in BDXY.
    /// </summary>
    [Fact]
    public void Every_change_of_the_list_reaches_the_views()
    {
        var (_, content) = Open<CommonListElement>("ABC");
        var view = View('C');
        Rows.Add(Make("D")[0]);
        Rows.Insert(1, Make("X")[0]);
        Assert.Equal("AXBCD", Shown(content));
        Rows.Move(3, 0);
        Assert.Equal("CAXBD", Shown(content));
        Rows.RemoveAt(1);
        Assert.Equal("CXBD", Shown(content));
        Rows[0] = Make("Y")[0];
        Assert.Same(view, View('Y'));   // only filled anew
        Rows.Sort((a, b) => string.CompareOrdinal(a.Name, b.Name));
        Assert.Equal("BDXY", Shown(content));
        Rows.Clear();
        Assert.Equal("", Shown(content));
        Assert.Empty(Texts);
    }

    /// <summary>
    /// Child order goes by arrival and not by index: C is inserted between A and B, yet its view
    /// comes first because it is the newest.
    /// </summary>
    [Fact]
    public void New_views_can_lie_below_the_others()
    {
        var (_, content) = Open<CommonListElement>("AB", setUp: list => list.NewOnTop = true);
        Assert.Equal("BA", Shown(content));
        Rows.Insert(1, Make("C")[0]);
        Assert.Equal("CBA", Shown(content));
    }

    [Fact]
    public void Without_a_template_the_children_are_filled_in_order()
    {
        Rows.Value = Make("ABC");
        var (list, _) = MakeList<ListBinding>(isScrolled: false);
        list.Transform.GetChild(0).SceneObject.DestroyNow();
        for (int i = 0; i < 2; i++)
            _ = new SceneObject("Slot", list.Transform, typeof(RectTransform), typeof(CommonListElement));
        list.SceneObject.SetActive(true);
        Assert.Equal("AB", Shown(list.Transform));
    }

    /// <summary>
    /// Here elements come from views: nothing is put into Rows, and the list adds one element for
    /// the placed view. The template lies under the same parent but is switched off and brings no
    /// element, so Rows ends with one.
    /// </summary>
    [Fact]
    public void Views_placed_by_an_author_get_elements_of_their_own()
    {
        var (list, _) = MakeList<ListBinding>(isScrolled: false);
        list.ElementPrefab = new SceneObject("Row", list.Transform, typeof(RectTransform), typeof(CommonListElement)).Get<CommonListElement>();
        var placed = new SceneObject("Slot", list.Transform, typeof(RectTransform), typeof(CommonListElement)).Get<CommonListElement>()!;
        list.SceneObject.SetActive(true);
        Assert.Same(Assert.Single(Rows), placed.Data);
        Assert.False(list.ElementPrefab!.SceneObject.ActiveSelf);
    }

    /// <summary>
    /// The Text is fetched once and read after each change, so the test also requires the view to
    /// be reused when Rows[0] is exchanged.
    /// </summary>
    [Fact]
    public void Bindings_in_a_row_follow_the_element_that_it_shows()
    {
        var (_, content) = Open<CommonListElement>("A", components: [typeof(Text), typeof(LabelBinding)]);
        var text = content.GetChild(0).Get<Text>()!;
        Assert.Equal("A", text.Content);
        Rows[0] = Make("B")[0];
        Assert.Equal("B", text.Content);
        Rows[0].Label.Value = "C";
        Assert.Equal("C", text.Content);
        Assert.Empty(Texts);
    }

    /// <summary>
    /// The path is set in the constructor because Open takes component types, which leaves a test
    /// no instance to set it on before the list opens.
    /// </summary>
    sealed class LabelBinding : TextBinding
    {
        public LabelBinding() => Path = "Label";
    }

    /// <summary>
    /// At offset 150 the window covers 150 to 450, which touches B (100 to 200) up to E (400 to
    /// 500), so a row seen in part counts. Once B is gone, C to F each move up by 100 and are the
    /// four that are touched.
    /// </summary>
    [Fact]
    public void Elements_are_told_when_they_come_into_the_window()
    {
        var (_, content) = Open<CommonListElement>("ABCDEF");
        string Seen() => string.Concat(Rows.Where(row => row.IsVisible));
        Assert.Equal("ABC", Seen());
        content.AnchoredPosition = new(0, 150);
        Tick();
        Assert.Equal("BCDE", Seen());
        Rows.RemoveAt(1);
        Tick(3 * Frame);
        Assert.Equal("CDEF", Seen());

        Rows.Move(4, 0);   // F comes after the frame was laid out
        Tick(3 * Frame);
        Assert.Equal("ACDE", Seen());
        // The move happens while the window is off, so the rows have to be told anew when it
        // returns: with F back at the end, the window touches C to F.
        content.Parent!.SceneObject.SetActive(false);
        Rows.Move(0, 4);
        Tick(3 * Frame);
        content.Parent.SceneObject.SetActive(true);
        Tick(3 * Frame);
        Assert.Equal("CDEF", Seen());
    }

    /// <summary>
    /// Row 2 has its upper edge at 200. Row 8 has it at 800, but ten rows in a window of 300 end at
    /// 700; an index past either end leads to that end. The start at 300 makes each case a real
    /// movement.
    /// </summary>
    [Theory]
    [InlineData(2, 0, 200)]
    [InlineData(8, 0, 700)]       // no further than the end
    [InlineData(99, 0, 700)]
    [InlineData(-1, 0, 0)]
    public void A_list_jumps_to_an_element(int index, float time, float expected)
    {
        var (_, content) = Open<TopPivotElement>("ABCDEFGHIJ");
        content.AnchoredPosition = new(0, 300);
        Rows.ScrollTo(index, time);
        Assert.Equal(expected, content.AnchoredPosition.Y, 0.5f);
        Assert.Equal(index is 2 or 8, Rows[index]?.IsVisible ?? false);
    }

    /// <summary>An element with its pivot at its upper edge, which is what the list brings to the edge of the window.</summary>
    sealed class TopPivotElement : CommonListElement
    {
        protected override void OnInit() => ((RectTransform)Transform).Pivot = new(0.5f, 1);
    }

    /// <summary>
    /// Row 9 lies at 900, three windows of 300, so the way takes 1.5 s: after 1.4 s the list is
    /// close, after 1.6 s it has arrived.
    /// </summary>
    [Fact]
    public void A_list_takes_half_a_second_for_each_length_of_its_window()
    {
        var (_, content) = Open<TopPivotElement>(new string('A', 20));
        Rows.ScrollTo(9);   // three windows away
        Tick(1.4f);
        Assert.InRange(content.AnchoredPosition.Y, 700, 880);
        Tick(0.2f);
        Assert.Equal(900, content.AnchoredPosition.Y, 0.5f);
    }

    [Fact]
    public void The_wheel_stops_a_list_that_scrolls_by_itself()
    {
        var (_, content) = Open<TopPivotElement>(new string('A', 20));
        Rows.ScrollTo(15);
        Tick(0.2f);
        Wheel(1);
        float rest = content.AnchoredPosition.Y;
        Tick(1);
        Assert.Equal(rest, content.AnchoredPosition.Y, 0.5f);
    }

    (ListBinding List, RectTransform Content) OpenAnimated(string names, params Type[] components) => Open<CommonAnimatedListElement>(names,
        setUp: list => list.ElementPrefab!.SceneObject.Add<Animator>().Controller = Animation("Show", "Hide", "ShowImmediate", "HideImmediate"),
        components: components);

    /// <summary>
    /// The view of a removed row stays among the children until its animation ends, so for a while
    /// there are more views than rows. A and B are leaving when D replaces C at index 0, and D has
    /// to take the third view, not the first child.
    /// </summary>
    [Fact]
    public void An_animated_view_leaves_when_its_animation_has_ended()
    {
        var (_, content) = OpenAnimated("ABC");
        var views = Rows.Select(row => row.LinkedSceneObject).ToArray();
        Rows.RemoveAt(0);
        Rows.RemoveAt(0);
        Rows[0] = Make("D")[0];
        Assert.Same(views[2], View('D').SceneObject);   // not the one that is leaving
        Rows.Add(Make("E")[0]);
        Assert.Equal("ABDE", Shown(content));
        Tick(0.4f);
        Assert.Equal("ABDE", Shown(content));
        Tick(0.2f);
        Assert.Equal("DE", Shown(content));
        Assert.Empty(Texts);
    }

    /// <summary>
    /// The middle of the first row is at height 250, that of the second at 150. The first round
    /// clicks A and B; in the second the leaving view still holds its place, so 250 yields nothing
    /// and 150 hits B again.
    /// </summary>
    [Fact]
    public void A_view_that_is_leaving_takes_no_clicks()
    {
        OpenAnimated("AB", typeof(Image), typeof(RowButton));
        var clicked = "";
        foreach (var row in Rows)
            row.OnClick += _ => clicked += row;
        foreach (bool isLeaving in (bool[])[false, true])
        {
            if (isLeaving)
                Rows.RemoveAt(0);
            foreach (int y in (int[])[250, 150])
            {
                Point(DeviceEventKind.MouseDown, 50, y);
                Point(DeviceEventKind.MouseUp, 50, y);
            }
        }
        Assert.Equal("ABB", clicked);
    }

    sealed class RowButton : Behaviour, IPointerClickHandler
    {
        public void OnPointerClick(PointerEvent e) => Get<BaseListElement>()!.ButtonClickHandler();
    }

    [Fact]
    public void A_view_that_is_leaving_while_the_window_closes_is_not_there_again()
    {
        var (list, content) = OpenAnimated("AB");
        Rows.RemoveAt(0);
        Tick(0.1f);
        list.SceneObject.SetActive(false);
        Tick(0.1f);
        list.SceneObject.SetActive(true);
        Assert.Equal("B", Shown(content));
    }

    [Fact]
    public void Without_all_four_triggers_views_come_and_go_at_once()
    {
        var (_, content) = Open<CommonAnimatedListElement>("AB",
            setUp: list => list.ElementPrefab!.SceneObject.Add<Animator>().Controller = Animation("Show", "Hide"));
        Rows.RemoveAt(0);
        Assert.Equal("B", Shown(content));
    }

    /// <summary>The rows are 100 high; the middle of the first is 250 above the edge of the screen.</summary>
    [Theory]
    [InlineData('A', 20, "BCAD")]
    [InlineData('C', 290, "CABD")]
    [InlineData('B', 150, "ABCD")]
    [InlineData('B', 160, "ABCD")]
    public void A_held_element_can_be_dragged_to_another_place(char name, float y, string expected)
    {
        var (_, content) = Open<CommonDraggableListElement>("ABCD", components: typeof(Image));
        Hold(name);
        Assert.Equal("DraggableElementBlank", content.GetChild(name - 'A').Name);
        // The middles of the rows lie at 250, 150, 50 and -50. A dropped at 20 has passed C but
        // not D, which gives BCAD; B at 160 has passed no other row and stays.
        Point(DeviceEventKind.MouseMoved, 50, y);
        Tick();
        Point(DeviceEventKind.MouseUp, 50, y);
        Assert.Equal((expected, expected), (Names, Shown(content)));
        Assert.True(content.Parent!.Get<ScrollRect>()!.Vertical);
        Assert.Empty(Texts);
    }

    /// <summary>
    /// The heading is a child without an element, so child indexes run one ahead of row indexes. E
    /// replaces D, A is dragged below C, and B goes before the drop, so ACE becomes CAE.
    /// </summary>
    [Fact]
    public void A_dragged_element_is_counted_among_the_elements_only()
    {
        var (_, content) = Open<CommonDraggableListElement>("ABCD", components: typeof(Image));
        var heading = new SceneObject("Heading", content, typeof(RectTransform)).Transform;
        ((RectTransform)heading).SizeDelta = default;
        heading.SiblingIndex = 0;
        Rows.RemoveAt(3);
        Rows.Insert(3, Make("E")[0]);
        Tick();
        Hold('A');
        Point(DeviceEventKind.MouseMoved, 50, 30);
        Rows.RemoveAt(1);   // in the frame in which it is dropped
        Point(DeviceEventKind.MouseUp, 50, 30);
        Assert.Equal(("CAE", "CAE"), (Names, Shown(content)));
        Assert.Same(heading, content.GetChild(0));
        Assert.Empty(Texts);
    }

    /// <summary>
    /// Presses the middle of the row and waits until the press has become a drag, for which 0.5 s
    /// is too short. The button stays down, so letting go is up to the caller.
    /// </summary>
    void Hold(char name)
    {
        Point(DeviceEventKind.MouseDown, 50, View(name).Transform.Position.Y);
        Tick(1.05f);
    }

    [Fact]
    public void A_row_can_be_dragged_to_the_right()
    {
        var (_, content) = Open<CommonDraggableListElement>("ABCD", isVertical: false, components: typeof(Image));
        Point(DeviceEventKind.MouseDown, 50, 250);
        Tick(1.05f);
        Point(DeviceEventKind.MouseMoved, 270, 250);
        Tick();
        Point(DeviceEventKind.MouseUp, 270, 250);
        Assert.Equal(("BCAD", "BCAD"), (Names, Shown(content)));
    }

    /// <summary>
    /// The pointer is 20 below the window, and the list moves about 100 in a second, well within
    /// the 300 that six rows leave to scroll.
    /// </summary>
    [Fact]
    public void Held_beyond_the_end_of_the_window_an_element_scrolls_the_list()
    {
        var (_, content) = Open<CommonDraggableListElement>("ABCDEF", components: typeof(Image));
        Hold('A');
        Point(DeviceEventKind.MouseMoved, 50, -20);
        Tick(1);
        float reached = content.AnchoredPosition.Y;
        Assert.Equal(100, reached, 5f);
        Point(DeviceEventKind.MouseUp, 50, -20);
        Tick(1);
        Assert.Equal(reached, content.AnchoredPosition.Y);
    }

    [Theory]
    [InlineData(0.5f, 0, "A")]       // a click
    [InlineData(0.5f, 10, "")]       // the list was scrolled meanwhile
    [InlineData(1.2f, 10, "")]       // which also means no drag
    [InlineData(1.2f, 0, "")]        // a drag to where it was
    public void A_short_press_without_a_movement_is_a_click(float seconds, float scrolled, string clicked)
    {
        var (_, content) = Open<CommonDraggableListElement>("ABCDEF", components: typeof(Image));
        string clicks = "";
        Rows.OnClick += data => clicks += data;
        Point(DeviceEventKind.MouseDown, 50, 250);
        content.AnchoredPosition = new(0, scrolled);
        Tick(seconds);
        Assert.Equal(seconds > 1 && scrolled == 0, content.Find("DraggableElementBlank") != null);
        Point(DeviceEventKind.MouseUp, 50, 250);
        Assert.Equal(clicked, clicks);
    }

    /// <summary>
    /// A held row can vanish because its element is removed or because the list is switched off.
    /// Both have to take the placeholder along, hence three children for three rows, and scrolling
    /// has to be on again.
    /// </summary>
    [Fact]
    public void A_dragged_element_that_goes_away_leaves_no_gap()
    {
        var (list, content) = Open<CommonDraggableListElement>("ABCD", components: typeof(Image));
        Hold('B');
        Rows.RemoveAt(1);
        Tick();
        Assert.Equal(("ACD", 3), (Shown(content), content.ChildCount));

        Hold('A');
        list.SceneObject.SetActive(false);
        list.SceneObject.SetActive(true);
        Tick();
        Assert.Equal(("ACD", 3), (Shown(content), content.ChildCount));
        Assert.True(list.Get<ScrollRect>()!.Vertical);
        Assert.Empty(Texts);
    }
}
