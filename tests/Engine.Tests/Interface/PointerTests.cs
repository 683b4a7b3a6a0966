using System.Linq;

namespace Engine.Tests.Interface;

public class PointerTests : InterfaceTest
{
    int _clicks;

    Button AddButton(Rect area, Transform? parent = null)
    {
        var button = Place<Button>(area, parent);
        button.Clicked.Add(() => _clicks++);
        return button;
    }

    [Theory]
    [InlineData(150, 150, 150, 150, 1)]   // on the button
    [InlineData(150, 150, 290, 170, 1)]   // pressed and let go at two places of it
    [InlineData(150, 150, 350, 150, 0)]   // let go beside it
    [InlineData(50, 50, 150, 150, 0)]     // pressed beside it
    public void A_click_begins_and_ends_on_the_same_button(float fromX, float fromY, float toX, float toY, int clicks)
    {
        AddButton(new(100, 100, 200, 80));
        Press(new(fromX, fromY));
        Release(new(toX, toY));
        Assert.Equal(clicks, _clicks);
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(5, 1)]     // the finger trembles
    [InlineData(60, 0)]    // it has gone on
    public void A_button_that_grows_smaller_under_the_finger_is_held(float way, int clicks)
    {
        var button = AddButton(new(100, 100, 200, 80));
        Press(new(104, 150));
        button.Transform.LocalScale = new(0.8f);
        Frame();
        Release(new(104, 150 - way));
        Assert.Equal(clicks, _clicks);
    }

    [Theory]
    [InlineData(200)]
    [InlineData(104)]   // at the edge, from which the pressed button has drawn back
    public void A_finger_does_not_click_through_what_has_come_over_its_button(float x)
    {
        var button = AddButton(new(100, 100, 200, 80));
        Press(new(x, 150));
        button.Transform.LocalScale = new(0.8f);
        Place<Image>(new(0, 0, 800, 600));
        Frame();
        Release(new(x, 150));
        Assert.Equal(0, _clicks);
    }

    [Fact]
    public void A_button_that_has_gone_from_under_the_finger_is_not_clicked()
    {
        var button = AddButton(new(100, 100, 200, 80));
        Press(new(150, 150));
        button.Transform.Position += new Vector3(300, 0, 0);
        Frame();
        Release(new(150, 150));
        Assert.Equal(0, _clicks);
    }

    [Fact]
    public void Two_taps_within_one_frame_are_two_clicks()
    {
        AddButton(new(100, 100, 200, 80));
        for (var i = 0; i < 2; i++)
        {
            DeviceEvents.Add(new(DeviceEventKind.TouchDown) { Position = new(150, 150), Code = i });
            DeviceEvents.Add(new(DeviceEventKind.TouchUp) { Position = new(150, 150), Code = i });
        }
        Frame();
        Assert.Equal(2, _clicks);
    }

    [Theory]
    [InlineData(0.2, 0, 0)]     // it belongs to the button that got the first
    [InlineData(0.4, 0, 0)]
    [InlineData(0.6, 0, 1)]
    [InlineData(0.2, 90, 1)]    // another place is another click
    public void The_second_click_goes_to_nobody_when_something_else_is_there_by_now(double pause, float aside, int clicks)
    {
        AddButton(new(100, 100, 200, 80));
        var door = Place<Button>(new(100, 100, 200, 80));
        door.Clicked.Add(() => door.SceneObject.SetActive(false));
        Click(new(150, 150));
        GameLoop.Play(pause);
        Click(new(150 + aside, 150));
        Assert.Equal(clicks, _clicks);
    }

    [Fact]
    public void The_second_click_is_one_however_long_nothing_was_to_be_seen_of_what_the_first_has_opened()
    {
        AddButton(new(100, 100, 200, 80));
        var door = Place<Button>(new(100, 100, 200, 80));
        door.Clicked.Add(() => door.SceneObject.SetActive(false));
        Click(new(150, 150));
        GameLoop.Play(2);
        PressRule.LeaveOut(2);
        Click(new(150, 150));
        Assert.Equal(0, _clicks);
        GameLoop.Play(0.5);
        Click(new(150, 150));
        Assert.Equal(1, _clicks);
    }

    [Fact]
    public void Who_goes_on_clicking_at_one_place_gets_an_answer_after_half_a_second()
    {
        AddButton(new(100, 100, 200, 80));
        var door = Place<Button>(new(100, 100, 200, 80));
        door.Clicked.Add(() => door.SceneObject.SetActive(false));
        for (var i = 0; i < 2; i++)
        {
            Click(new(150, 150));
            Assert.Equal(0, _clicks);
            GameLoop.Play(0.3);
        }
        Click(new(150, 150));
        Assert.Equal(1, _clicks);
    }

    [Fact]
    public void The_second_Enter_does_not_press_what_has_opened()
    {
        var door = Place<Button>(new(100, 100, 200, 80));
        door.Clicked.Add(() =>
        {
            Place<Image>(new(0, 0, 800, 600));
            AddButton(new(300, 300, 100, 50));
        });
        Tap(Key.Right);
        Tap(Key.Enter);
        GameLoop.Play(0.15);
        Tap(Key.Enter);
        Assert.Equal(0, _clicks);
        GameLoop.Play(0.6);
        Tap(Key.Enter);
        Assert.Equal(1, _clicks);
    }

    [Theory]
    [InlineData(DeviceEventKind.MouseDown, DeviceEventKind.MouseUp)]
    [InlineData(DeviceEventKind.TouchDown, DeviceEventKind.TouchUp)]
    public void Whoever_goes_to_another_window_presses_nothing_any_more(DeviceEventKind press, DeviceEventKind release)
    {
        var button = AddButton(new(100, 100, 200, 80));
        Do(press);
        Assert.Equal(SelectableState.Pressed, button.State);
        App.RaiseFocus(false);
        Frame();
        Assert.NotEqual(SelectableState.Pressed, button.State);
        App.RaiseFocus(true);
        Do(release);   // some systems tell of it later, others never
        Assert.Equal(0, _clicks);
        GameLoop.Play(1);
        Do(press);
        Do(release);
        Assert.Equal(1, _clicks);

        static void Do(DeviceEventKind kind)
        {
            DeviceEvents.Add(new(kind) { Position = new(150, 150) });
            Frame();
        }
    }

    [Theory]
    [InlineData(DeviceEventKind.TouchUp, 2)]
    [InlineData(DeviceEventKind.TouchCancelled, 1)]   // the system has taken it away
    public void One_finger_scrolls_a_list_while_others_click(DeviceEventKind end, int clicks)
    {
        var scroll = Place<ScrollRect>(new(100, 100, 400, 400));
        var content = Place<Image>(new(0, 0, 400, 1000), scroll.Transform);
        scroll.Content = content.Area;
        AddButton(new(0, 0, 400, 400), content.Transform);
        AddButton(new(600, 100, 200, 80));
        Touch(DeviceEventKind.TouchDown, 0, new(300, 200));
        Touch(DeviceEventKind.TouchDown, 1, new(700, 150));
        Touch(DeviceEventKind.TouchMoved, 0, new(300, 160));
        Touch(DeviceEventKind.TouchMoved, 0, new(300, 120));
        Touch(DeviceEventKind.TouchDown, 2, new(650, 150));
        Touch(end, 1, new(700, 150));
        Touch(DeviceEventKind.TouchUp, 2, new(650, 150));
        Touch(DeviceEventKind.TouchUp, 0, new(300, 120));
        Assert.Equal(clicks, _clicks);
        Assert.True(content.Area.AnchoredPosition.Y < 0);

        static void Touch(DeviceEventKind kind, int finger, Vector2 at)
        {
            DeviceEvents.Add(new(kind) { Code = finger, Position = at });
            Frame();
        }
    }

    [Fact]
    public void The_uppermost_graphic_gets_the_click_and_hides_what_lies_behind()
    {
        AddButton(new(100, 100, 200, 80));
        var cover = Place<Image>(new(100, 100, 100, 80));
        Click(new(150, 150));
        Assert.Equal(0, _clicks);
        Click(new(250, 150));
        Assert.Equal(1, _clicks);
        cover.RaycastTarget = false;
        Click(new(150, 150));
        Assert.Equal(2, _clicks);
    }

    [Fact]
    public void Dragging_a_button_in_a_list_scrolls_the_list_and_does_not_click()
    {
        var scroll = Place<ScrollRect>(new(100, 100, 400, 400));
        var content = Place<Image>(new(0, 0, 400, 1000), scroll.Transform);
        scroll.Content = content.Area;
        AddButton(new(0, 0, 400, 400), content.Transform);
        Drag(new(300, 200), new(300, 120));
        Assert.Equal(0, _clicks);
        Assert.True(content.Area.AnchoredPosition.Y < 0);
        Click(new(300, 200));
        Assert.Equal(1, _clicks);
    }

    [Fact]
    public void A_short_stray_of_the_finger_is_still_a_click()
    {
        var scroll = Place<ScrollRect>(new(100, 100, 400, 400));
        var content = Place<Image>(new(0, 0, 400, 1000), scroll.Transform);
        scroll.Content = content.Area;
        AddButton(new(0, 0, 400, 400), content.Transform);
        Drag(new(300, 200), new(300, 206));
        Assert.Equal(1, _clicks);
    }

    [Fact]
    public void The_wheel_scrolls_the_list_around_the_button()
    {
        var scroll = Place<ScrollRect>(new(100, 100, 400, 400));
        var content = Place<Image>(new(0, 0, 400, 1000), scroll.Transform);
        scroll.Content = content.Area;
        var positions = new List<Vector2>();
        scroll.Changed.Add(positions.Add);
        AddButton(new(0, 0, 400, 400), content.Transform);
        MoveTo(new(300, 200));
        DeviceEvents.Add(new(DeviceEventKind.Wheel) { Position = new(0, 1) });
        Frame();
        Assert.Equal(0.2f, scroll.VerticalNormalizedPosition, 3);   // 120 of the 600 units that are hidden
        Assert.Equal([0, 0.2f], positions.Select(position => MathF.Round(position.Y, 3)));
    }

    sealed class Gate : Behaviour, IRaycastFilter
    {
        public bool IsOpen, Swallows;

        public bool IsRaycastLocationValid(Vector2 screenPosition, Camera? camera) => IsOpen;

        public bool SwallowsRefused => Swallows;
    }

    [Theory]
    [InlineData(true, false, "front")]
    [InlineData(false, false, "behind")]   // refused and passed on
    [InlineData(false, true, "")]          // refused, and nobody else gets it
    public void A_filter_decides_about_everything_below_it(bool isOpen, bool swallows, string clicked)
    {
        var seen = "";
        Place<Button>(new(100, 100, 200, 80)).Clicked.Add(() => seen = "behind");
        var window = Place<Gate>(new(0, 0, 600, 600));
        window.Get<Image>()!.RaycastTarget = false;
        Place<Button>(new(100, 100, 200, 80), window.Transform).Clicked.Add(() => seen = "front");
        (window.IsOpen, window.Swallows) = (isOpen, swallows);
        Click(new(150, 150));
        Assert.Equal(clicked, seen);
    }

    sealed class Picky : InterfaceRaycaster
    {
        public SceneObject? Allowed;

        public override void Raycast(PointerEvent e, List<PointerHit> hits)
        {
            base.Raycast(e, hits);
            if (Allowed != null)
                hits.RemoveAll(h => h.Object != Allowed);
        }
    }

    [Fact]
    public void A_caster_can_take_hits_away()
    {
        Canvas.Get<InterfaceRaycaster>()!.DestroyNow();
        var caster = Canvas.SceneObject.Add<Picky>();
        var low = AddButton(new(100, 100, 200, 80));
        Place<Image>(new(0, 0, 600, 600));
        Click(new(150, 150));
        Assert.Equal(0, _clicks);
        caster.Allowed = low.SceneObject;
        Click(new(150, 150));
        Assert.Equal(1, _clicks);
    }

    [Fact]
    public void The_order_of_canvases_decides_between_them()
    {
        AddButton(new(100, 100, 200, 80));
        var other = new SceneObject("Other", null, typeof(RectTransform), typeof(Canvas), typeof(InterfaceRaycaster)).Get<Canvas>()!;
        other.Camera = Camera;
        Place<Image>(new(0, 0, 600, 600), other.Transform);
        other.SortingOrder = -1;
        Click(new(150, 150));
        Assert.Equal(1, _clicks);
        other.SortingOrder = 1;
        Click(new(150, 150));
        Assert.Equal(1, _clicks);
        other.SortingOrder = 0;      // now the later one in the tree lies on top
        other.Transform.MoveToBack();
        Click(new(150, 150));
        Assert.Equal(2, _clicks);
        other.Transform.MoveToFront();
        Click(new(150, 150));
        Assert.Equal(2, _clicks);
    }

    [Fact]
    public void A_nested_canvas_that_sorts_itself_lies_over_its_neighbours()
    {
        var button = AddButton(new(100, 100, 200, 80));
        Place<Image>(new(0, 0, 600, 600));
        Click(new(150, 150));
        Assert.Equal(0, _clicks);
        var own = button.SceneObject.Add<Canvas>();
        (own.OverrideSorting, own.SortingOrder) = (true, 5);
        Click(new(150, 150));
        Assert.Equal(1, _clicks);
    }

    [Fact]
    public void The_interface_says_whether_a_pointer_is_over_it()
    {
        Place<Image>(new(0, 0, 600, 600));
        MoveTo(new(100, 100));
        Assert.True(EventSystem.Current!.IsPointerOverInterface());
        MoveTo(new(700, 100));
        Assert.False(EventSystem.Current!.IsPointerOverInterface());
        Assert.False(EventSystem.Current!.IsPointerOverInterface(5));
    }

    [Fact]
    public void Each_press_of_a_frame_went_to_the_interface_or_past_it()
    {
        Place<Image>(new(0, 0, 600, 600));
        foreach (var x in (float[])[100, 700])
        {
            DeviceEvents.Add(new(DeviceEventKind.MouseDown) { Position = new(x, 100) });
            DeviceEvents.Add(new(DeviceEventKind.MouseUp) { Position = new(x, 100) });
        }
        GameLoop.Tick(0.02);
        Assert.True(EventSystem.Current!.IsPressOverInterface(PointerEvent.MouseLeft, new(100, 100)));
        Assert.False(EventSystem.Current!.IsPressOverInterface(PointerEvent.MouseLeft, new(700, 100)));
        GameLoop.Tick(0.02);
        Assert.False(EventSystem.Current!.IsPressOverInterface(PointerEvent.MouseLeft, new(100, 100)));
    }

    [Theory]
    [InlineData(true, true, false, true)]
    [InlineData(false, true, false, false)]
    [InlineData(true, false, false, false)]
    [InlineData(false, true, true, true)]    // the inner group does not ask the outer one
    [InlineData(false, false, true, false)]
    public void Groups_lock_the_controls_below_them(bool outer, bool inner, bool ignoresOuter, bool clicks)
    {
        var outerGroup = Place<CanvasGroup>(new(0, 0, 600, 600));
        var innerGroup = Place<CanvasGroup>(new(0, 0, 500, 500), outerGroup.Transform);
        var button = AddButton(new(100, 100, 200, 80), innerGroup.Transform);
        (outerGroup.Interactable, innerGroup.Interactable, innerGroup.IgnoreParentGroups) = (outer, inner, ignoresOuter);
        Click(new(150, 150));
        Assert.Equal(clicks ? 1 : 0, _clicks);
        Assert.True(button.Interactable);
        Assert.Equal(clicks, button.State != SelectableState.Disabled);
    }

    [Fact]
    public void A_button_shows_how_it_is_touched()
    {
        var button = AddButton(new(100, 100, 200, 80));
        var seen = new List<SelectableState>();
        void Look(Action act)
        {
            act();
            seen.Add(button.State);
        }
        Look(() => MoveTo(new(150, 150)));
        Look(() => Press(new(150, 150)));
        Look(() => MoveTo(new(350, 150)));
        Look(() => MoveTo(new(150, 150)));
        Look(() => Release(new(150, 150)));
        Look(() => MoveTo(new(350, 150)));
        Look(() => button.Interactable = false);
        Assert.Equal([SelectableState.Highlighted, SelectableState.Pressed, SelectableState.Normal, SelectableState.Pressed,
            SelectableState.Highlighted, SelectableState.Normal, SelectableState.Disabled], seen);
    }

    [Fact]
    public void A_panel_hears_that_the_pointer_leaves_though_the_picture_under_it_has_gone()
    {
        var panel = Place<EventTrigger>(new(100, 100, 200, 200));
        var heard = Listen(panel, EventTriggerType.PointerEnter, EventTriggerType.PointerExit);
        var picture = Place<Image>(new(0, 0, 100, 100), panel.Transform);
        MoveTo(new(150, 150));
        picture.SceneObject.DestroyNow();
        MoveTo(new(50, 50));
        Assert.Equal([EventTriggerType.PointerEnter, EventTriggerType.PointerExit], heard);
    }

    [Fact]
    public void A_drag_begins_when_its_panel_is_there_again()
    {
        var panel = Place<EventTrigger>(new(100, 100, 200, 200));
        var heard = Listen(panel, EventTriggerType.BeginDrag, EventTriggerType.Drag, EventTriggerType.EndDrag);
        Press(new(150, 150));
        panel.SceneObject.SetActive(false);
        MoveTo(new(200, 200));
        panel.SceneObject.SetActive(true);
        MoveTo(new(250, 250));
        Release(new(250, 250));
        Assert.Equal([EventTriggerType.BeginDrag, EventTriggerType.Drag, EventTriggerType.EndDrag], heard);
    }

    static List<EventTriggerType> Listen(EventTrigger trigger, params EventTriggerType[] types)
    {
        var heard = new List<EventTriggerType>();
        Array.ForEach(types, type => trigger.On(type).Add(_ => heard.Add(type)));
        return heard;
    }

    [Theory]
    [InlineData(Key.Right), InlineData(Key.D)]
    public void Arrow_keys_find_the_next_control_and_Enter_clicks_it(Key arrow)
    {
        AddButton(new(100, 500, 100, 50));
        var right = AddButton(new(400, 480, 100, 50));
        AddButton(new(100, 100, 100, 50));
        Tap(arrow);                     // the first key only shows where the player is
        Tap(arrow);
        Assert.Equal(right.SceneObject, EventSystem.Current!.Selected);
        Assert.Equal(SelectableState.Selected, right.State);
        Tap(Key.Enter);
        Assert.Equal(1, _clicks);
    }

    [Theory]
    [InlineData(600, 900, true)]     // ahead, though further away
    [InlineData(20, 700, false)]    // further aside than ahead
    public void Arrow_keys_go_where_they_point(float x, float y, bool isAhead)
    {
        var beside = AddButton(new(620, 520, 100, 50));
        var ahead = AddButton(new(x, y, 100, 50));
        AddButton(new(500, 500, 100, 50)).Select();
        Tap(Key.Up);
        Assert.Equal((isAhead ? ahead : beside).SceneObject, EventSystem.Current!.Selected);
    }

    [Fact]
    public void What_covers_a_control_takes_the_keys_from_it_until_it_goes()
    {
        AddButton(new(100, 500, 100, 50));
        var chosen = AddButton(new(400, 500, 100, 50));
        Tap(Key.Right);
        Tap(Key.Right);
        var window = Place<Image>(new(0, 0, 800, 600));
        var inWindow = AddButton(new(300, 300, 100, 50));
        GameLoop.Play(0.2);
        Assert.Equal(inWindow.SceneObject, EventSystem.Current!.Selected);
        Tap(Key.Up);                    // nothing else can be seen
        Assert.Equal(inWindow.SceneObject, EventSystem.Current!.Selected);
        window.SceneObject.SetActive(false);
        inWindow.SceneObject.SetActive(false);
        GameLoop.Play(0.2);
        Assert.Equal(chosen.SceneObject, EventSystem.Current!.Selected);
    }

    [Fact]
    public void A_list_follows_the_keys_to_rows_that_it_hides()
    {
        var scroll = Place<ScrollRect>(new(100, 100, 200, 200));
        scroll.SceneObject.Add<RectMask>();
        var content = Place<Image>(new(0, -400, 200, 600), scroll.Transform);
        (scroll.Content, scroll.Horizontal) = ((RectTransform)content.Transform, false);
        var rows = Enumerable.Range(0, 6).Select(i => AddButton(new(10, 510 - 100 * i, 180, 80), content.Transform)).ToArray();
        Tap(Key.Down);
        for (var i = 0; i < 5; i++)
        {
            Tap(Key.Down);
            GameLoop.Play(0.5);
        }
        Assert.Equal(rows[5].SceneObject, EventSystem.Current!.Selected);
        Assert.True(scroll.IsInView((RectTransform)rows[5].Transform));
    }
}
