/*
 * Tests the helpers around lists against a Settings object that takes the place of Shop on the
 * canvas. Put and Scrolled return a binding that is still switched off, with its path set; a test
 * finishes the set-up, switches it on and then checks both directions, from property to control
 * and back. Two tests need no property: one computes the width of an open group, the other feeds
 * pointer events straight into a MultiTouchDragHandler.
 */
using System.Linq;
using Binding;
using Engine;
using Varnholt.Tools;

namespace Toolkit.Tests.Bindings;

/// <summary>What stands beside lists: drop-downs, groups of properties, scroll positions, and the check of templates.</summary>
public class ListPartsTests : ListTest
{
    sealed class Settings : BaseBindingBehaviourTarget
    {
        public DropdownListProperty<BaseDropdownElementData> Languages = new();
        public NestedProperties<Inner> Sound = new();
        public InstantFloatProperty Position = new();
        public FloatProperty Bar = new();
        public BoolProperty CanScroll = new(true);
    }

    public sealed class Inner : NestedPropertiesData
    {
        public StringProperty Title = new("loud");
        public int Calls;

        public void Mute() => Calls++;
    }

    readonly Settings _settings;

    /// <summary>
    /// The test framework makes a new instance for each case, so the properties start from their
    /// initial values each time.
    /// </summary>
    public ListPartsTests()
    {
        Shop.DestroyNow();
        _settings = Canvas.SceneObject.Add<Settings>();
    }

    /// <summary>
    /// The object is switched off before the binding is added, so that the binding does not start
    /// without its path. The caller has to switch it on.
    /// </summary>
    T Put<T>(string path, params Type[] others) where T : Core.Bindings.Components.BaseBinding
    {
        var place = new SceneObject("Place", Canvas.Transform, [typeof(RectTransform), .. others]);
        place.SetActive(false);
        var binding = place.Add<T>();
        binding.Path = path;
        return binding;
    }

    static BaseDropdownElementData[] Choices(string names) => [.. names.Select(name => new BaseDropdownElementData(name.ToString()))];

    /// <summary>
    /// The handler is there before Set, so the first choice B is told as well. The player takes C,
    /// the code takes A, and setting A a second time tells nothing.
    /// </summary>
    [Fact]
    public void A_drop_down_shows_the_choices_and_tells_what_the_player_takes()
    {
        var told = new List<string>();
        _settings.Languages.OnSelectionChanged += data => told.Add(data?.Text.Value ?? "none");
        _settings.Languages.Set(Choices("ABC"), 1);
        var control = Put<DropdownBinding>("Languages", typeof(Dropdown)).Get<Dropdown>()!;
        control.SceneObject.SetActive(true);
        Assert.Equal(("ABC", 1), (string.Concat(control.Options.Select(option => option.Text)), control.Value));

        control.Value = 2;
        Assert.Equal([false, false, true], _settings.Languages.Value.Select(data => data.IsSelected.Value));
        _settings.Languages.Selected = 0;
        _settings.Languages.Selected = 0;
        Assert.Equal(0, control.Value);
        Assert.Equal(["B", "C", "A"], told);
    }

    /// <summary>
    /// An index of 7 with three choices is kept as it is, not limited, and marks none of them;
    /// clearing gives -1. The handler is added after the first Set, so exactly one message is
    /// expected.
    /// </summary>
    [Theory]
    [InlineData("ABC", 7)]
    [InlineData("", -1)]
    public void No_choice_stays_no_choice(string names, int selection)
    {
        _settings.Languages.Set(Choices("ABC"), 1);
        Put<DropdownBinding>("Languages", typeof(Dropdown)).SceneObject.SetActive(true);
        var told = new List<int>();
        _settings.Languages.OnSelectionIndexChanged += told.Add;
        if (names == "")
            _settings.Languages.Clear();
        else
            _settings.Languages.Set(Choices(names), selection);
        Assert.Equal(selection, _settings.Languages.Selected);
        Assert.DoesNotContain(_settings.Languages.Value, data => data.IsSelected.Value);
        Assert.Equal([selection], told);
    }

    [Fact]
    public void Bindings_below_a_group_find_its_properties_and_methods()
    {
        var group = Put<NestedPropertiesBinding>("Sound");
        var label = new SceneObject("Label", group.Transform, typeof(RectTransform), typeof(Text), typeof(TextBinding));
        label.Get<TextBinding>()!.Path = "Title";
        group.SceneObject.SetActive(true);
        Assert.Equal("loud", label.Get<Text>()!.Content);
        // Exchanging the whole group has to refill the label below it, and Mute, looked up
        // afterwards, has to reach the new Inner, whose count is checked.
        _settings.Sound.Value = new Inner { Title = new("quiet") };
        Assert.Equal("quiet", label.Get<Text>()!.Content);
        group.GetMethod("Mute")!();
        Assert.Equal(1, _settings.Sound.Value.Calls);
        Assert.Empty(Texts);
    }

    /// <summary>
    /// The width of 600 less a padding of 20 on both sides leaves 560 for a single group. With
    /// three, two gaps of 10 and two closed groups of 80 go off as well: 560 - 20 - 160 = 380.
    /// </summary>
    [Theory]
    [InlineData(1, 560)]
    [InlineData(3, 380)]
    public void The_open_group_gets_what_the_closed_ones_leave(int count, float expected)
    {
        var list = Put<ListBinding>("Nothing", typeof(HorizontalLayout));
        var layout = list.Get<HorizontalLayout>()!;
        (layout.Padding, layout.Spacing) = (new(20, 20, 0, 0), 10);
        ((RectTransform)list.Transform).SetWidth(600);
        list.ElementPrefab = MakeTemplate<CommonListElement>(new(80), typeof(LayoutElement));
        list.ElementPrefab.Get<LayoutElement>()!.MinWidth = 80;
        list.SceneObject.SetActive(true);
        Assert.Equal(expected, ExpandableGroupUtils.GetExpandedWidth((RectTransform)list.Transform, count));
    }

    (ScrollRect View, T Binding) Scrolled<T>(string path) where T : Core.Bindings.Components.BaseBinding
    {
        var (binding, content) = MakeList<T>();
        binding.Path = path;
        content.SetHeight(1300);
        return (binding.Get<ScrollRect>()!, binding);
    }

    /// <summary>
    /// The modes differ in who gives way at the start: with Read the view goes to the 0.25 of the
    /// property, with Write the property takes over the 1 of the view.
    /// </summary>
    [Theory]
    [InlineData(NormalizedPositionMode.Read)]
    [InlineData(NormalizedPositionMode.Write)]
    public void The_scroll_position_follows_a_property_or_is_told_to_it(NormalizedPositionMode mode)
    {
        _settings.Position.Value = 0.25f;
        var (view, binding) = Scrolled<ScrollViewNormalizedPositionBinding>("Position");
        (binding.Mode, binding.Orientation) = (mode, ScrollOrientation.Vertical);
        binding.SceneObject.SetActive(true);
        Tick();
        Assert.Equal(mode == NormalizedPositionMode.Read ? 0.25f : 1, view.VerticalNormalizedPosition, 0.001f);
        Assert.Equal(view.VerticalNormalizedPosition, _settings.Position.Value, 0.001f);

        // SetInstant moves the view in both modes, but the turn of the wheel reaches the property
        // in Write mode alone. In a window 300 high, content of 1300 leaves 1000 to scroll, so the
        // step of 0.12 is 120.
        _settings.Position.SetInstant(0.5f);
        Assert.Equal(0.5f, view.VerticalNormalizedPosition, 0.001f);
        Tick();
        Wheel(-1);
        Assert.Equal(0.38f, view.VerticalNormalizedPosition, 0.001f);
        Assert.Equal(mode == NormalizedPositionMode.Read ? 0.5f : 0.38f, _settings.Position.Value, 0.001f);
    }

    [Fact]
    public void A_scroll_bar_and_its_property_follow_each_other()
    {
        _settings.Bar.Value = 0.3f;
        var bar = Put<ScrollBarBinding>("Bar", typeof(Scrollbar)).Get<Scrollbar>()!;
        bar.SceneObject.SetActive(true);
        Assert.Equal(0.3f, bar.Value);
        bar.Value = 0.7f;
        Assert.Equal(0.7f, _settings.Bar.Value);
    }

    /// <summary>
    /// The view could scroll vertically only, so unlocking must not switch both directions on; the
    /// binding has to remember what it found.
    /// </summary>
    [Fact]
    public void A_locked_scroll_view_gets_back_only_the_directions_it_had()
    {
        var (view, _) = Scrolled<SetActiveScrollViewBinding>("CanScroll");
        view.SceneObject.SetActive(true);
        _settings.CanScroll.Value = false;
        Assert.Equal((false, false), (view.Horizontal, view.Vertical));
        _settings.CanScroll.Value = true;
        Assert.Equal((false, true), (view.Horizontal, view.Vertical));
    }

    /// <summary>
    /// While two fingers are down, a move of 10 by one of them counts 5, so the position goes 100,
    /// 105, 110; with one finger left it counts in full, up to 120. The second finger brings no
    /// press or begin of its own, and the end is told when the last one lifts.
    /// </summary>
    [Fact]
    public void Two_fingers_move_a_list_as_far_as_both_together()
    {
        var told = new List<string>();
        void Tell(string what, PointerEvent e) => told.Add($"{what} {e.Position.X} {e.PointerId}{e.Button}");
        var handler = new MultiTouchDragHandler(e => Tell("press", e), e => Tell("begin", e), e => Tell("drag", e), e => Tell("end", e));
        static PointerEvent Finger(int id, float x, float delta) => new() { PointerId = id, Position = new(x, 0), Delta = new(delta, 0) };

        handler.OnInitializePotentialDrag(Finger(5, 100, 0));
        handler.OnDrag(Finger(5, 100, 0));                  // without a word before
        handler.OnInitializePotentialDrag(Finger(6, 500, 0));
        handler.OnBeginDrag(Finger(6, 500, 0));
        handler.OnDrag(Finger(5, 110, 10));
        handler.OnDrag(Finger(6, 510, 10));
        handler.OnEndDrag(Finger(5, 110, 0));
        handler.OnDrag(Finger(6, 520, 10));
        handler.OnEndDrag(Finger(6, 520, 0));
        // Taking " 1Left" away also checks the identity: the fingers are 5 and 6, but what is
        // passed on has to carry id 1 and the left button, or the rest stays in the text and the
        // comparison fails.
        Assert.Equal(["press 100", "begin 100", "drag 100", "drag 105", "drag 110", "drag 110", "drag 120", "end 120"],
            told.Select(line => line.Replace(" 1Left", "")));
    }
}
