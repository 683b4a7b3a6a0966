using System.IO;
using System.Linq;

namespace Engine.Tests.Interface;

public class ControlTests : InterfaceTest
{
    InputField AddField(float y = 100)
    {
        var field = Place<InputField>(new(100, y, 400, 80));
        field.Label = Place<Text>(new(0, 0, 400, 80), field.Transform);
        field.Label.RaycastTarget = false;
        return field;
    }

    [Fact]
    public void A_long_name_scrolls_so_that_the_caret_stays_in_its_place()
    {
        var field = AddField();
        var label = field.Label!;
        (label.Wraps, label.Alignment) = (false, Alignment.MiddleLeft);
        float PlaceOf(int letter) => label.Area.AnchoredPosition.X + label.PlaceOf(letter, out _).X;
        var (home, width) = (PlaceOf(0), label.Area.Rect.Width);
        Click(new(200, 140));
        Type(new string('m', 60));
        Frame();
        Assert.InRange(PlaceOf(60), home, home + width + 1);
        Tap(Key.Home);
        Frame();
        Assert.Equal(home, PlaceOf(0), 1f);
        Tap(Key.End);
        Tap(Key.Enter);
        Frame();
        Assert.Equal(home, PlaceOf(0), 1f);
    }

    [Fact]
    public void A_name_is_typed_corrected_and_submitted()
    {
        var field = AddField();
        var heard = new List<string>();
        field.Selected.Add(_ => heard.Add("selected"));
        field.Changed.Add(t => heard.Add(t));
        field.Submitted.Add(t => heard.Add($"submitted {t}"));
        field.Deselected.Add(_ => heard.Add("deselected"));
        Click(new(200, 140));
        Type("Annx");
        Tap(Key.Backspace);
        Tap(Key.Home);
        Type("J");
        Tap(Key.Enter);
        Type("ignored");
        Assert.Equal(["selected", "Annx", "Ann", "JAnn", "submitted JAnn", "deselected"], heard);
        Assert.Equal("JAnn", field.Label!.Content);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Text_is_selected_copied_and_put_in_elsewhere()
    {
        var field = AddField();
        field.Content = "one two";
        Click(new(200, 140));
        Tap(Key.Home);
        DeviceEvents.Add(new(DeviceEventKind.KeyDown) { Key = Key.LeftShift });
        for (var i = 0; i < 3; i++)
            Tap(Key.Right);
        DeviceEvents.Add(new(DeviceEventKind.KeyUp) { Key = Key.LeftShift });
        Tap(Key.X, with: Key.LeftControl);
        Assert.Equal(" two", field.Content);
        Tap(Key.End);
        Tap(Key.V, with: Key.LeftControl);
        Assert.Equal(" twoone", field.Content);
        Tap(Key.Escape);
        Assert.Equal("one two", field.Content);
    }

    [Fact]
    public void The_caret_stays_in_the_field_after_a_blank()
    {
        var label = AddField().Label!;
        (label.Wraps, label.Alignment) = (false, Alignment.MiddleRight);
        Click(new(200, 140));
        Type("Ann ");
        Assert.Equal(400, label.Area.AnchoredPosition.X + label.PlaceOf(4, out _).X, 0.1f);
    }

    [Theory]
    [InlineData("Ann", "-", "Ann")]          // is refused
    [InlineData("Ann", "\n\t", "Ann")]       // cannot be written in one line
    [InlineData("Ann", "Bea😀", "Bea")]      // has no room for both halves
    [InlineData("Bea😀", "", "Bea")]
    public void Selected_text_gives_way_only_to_what_can_be_written_and_no_symbol_is_cut(string before, string typed, string after)
    {
        var field = AddField();
        field.CharacterLimit = 4;
        field.CharacterValidation = static (_, _, c) => c == '-' ? '\0' : c;
        field.Content = before;
        Click(new(200, 140));
        Type(typed);
        Assert.Equal(after, field.Content);
    }

    [Fact]
    public void The_caret_never_stands_inside_a_symbol()
    {
        var field = AddField();
        Click(new(200, 140));
        Type("a😀e\u0301b");
        field.Caret = 2;
        Type("x");
        Tap(Key.Right);
        Tap(Key.Right);
        Tap(Key.Backspace);
        Assert.Equal("ax😀b", field.Content);
    }

    [Fact]
    public void Letters_that_need_Ctrl_and_Alt_are_no_commands()
    {
        var field = AddField();
        Click(new(200, 140));
        Type("Ann");
        DeviceEvents.Add(new(DeviceEventKind.KeyDown) { Key = Key.LeftControl });
        DeviceEvents.Add(new(DeviceEventKind.KeyDown) { Key = Key.RightAlt });
        DeviceEvents.Add(new(DeviceEventKind.KeyDown) { Key = Key.A });
        Type("ą");
        Assert.Equal("Anną", field.Content);
    }

    [Fact]
    public void The_letters_that_lead_like_arrows_lead_nowhere_while_somebody_types()
    {
        var field = AddField();
        Place<Button>(new(600, 100, 100, 80));
        Click(new(200, 140));
        Tap(Key.D);
        Type("d");
        Assert.Equal((field.SceneObject, "d"), (EventSystem.Current!.Selected, field.Content));
    }

    [Fact]
    public void Only_one_field_is_written_into_and_only_while_it_can_be_used()
    {
        var (first, second) = (AddField(), AddField(300));
        Click(new(200, 140));
        second.BeginEditing();
        Type("a");
        second.Interactable = false;
        Type("b");
        Assert.Equal(("", "a", false), (first.Content, second.Content, second.IsEditing));
    }

    [Fact]
    public void Enter_begins_a_text_and_may_lead_to_the_next_field()
    {
        var (first, second) = (AddField(), AddField(300));
        first.Submitted.Add(_ => second.BeginEditing());
        first.Select();
        first.EndEditing();
        Tap(Key.Enter);
        Type("a");
        Tap(Key.Enter);
        Type("b");
        Assert.Equal(("a", "b"), (first.Content, second.Content));
    }

    [Fact]
    public void A_pointer_that_is_drawn_over_words_selects_them_with_its_first_press()
    {
        var field = AddField();
        field.Content = "one two three";
        Drag(new(100 + field.Label!.PlaceOf(4, out _).X, 140), new(100 + field.Label.PlaceOf(7, out _).X, 140));
        Type("2");
        Assert.Equal("one 2 three", field.Content);
    }

    [Fact]
    public void A_long_text_returns_to_its_place_when_the_field_grows()
    {
        var field = AddField();
        field.Label!.Wraps = false;
        field.Content = new('m', 20);
        Frame();
        var area = field.Label.Area;
        Assert.NotEqual(0, area.AnchoredPosition.X);
        area.SizeDelta = new(1000, 80);
        Frame();
        Assert.Equal(0, area.AnchoredPosition.X);
    }

    sealed class UpperCase : InputValidator
    {
        public int Asked { get; private set; }

        public override char Validate(ref string text, ref int caret, char typed)
        {
            Asked++;
            if (!char.IsLetter(typed))
                return '\0';
            text = text.Insert(caret++, char.ToUpperInvariant(typed).ToString());
            return typed;
        }
    }

    [Fact]
    public void Of_several_checks_of_a_character_the_last_decides_and_a_validator_goes_before_them()
    {
        var field = AddField();
        field.CharacterValidation += (_, _, c) => '\0';
        field.CharacterValidation += (_, _, c) => c;
        Click(new(200, 140));
        Type("a1");
        Assert.Equal("a1", field.Content);
        field.Validator = new UpperCase();
        Type("b2c");
        Assert.Equal("a1BC", field.Content);
        field.CharacterLimit = 5;
        Type("def");
        Assert.Equal("a1BCD", field.Content);
    }

    [Fact]
    public void Of_a_pasted_book_a_validator_sees_no_more_than_has_room()
    {
        var field = AddField();
        var validator = new UpperCase();
        (field.Validator, field.CharacterLimit) = (validator, 5);
        Click(new(200, 140));
        Type("\r\n" + new string('1', 1_000_000));
        Type("1a" + new string('b', 1_000_000));
        Assert.Equal(("ABBB", 10), (field.Content, validator.Asked));
    }

    [Fact]
    public void A_validator_hears_of_a_key_for_which_a_full_field_has_no_room()
    {
        var field = AddField();
        var validator = new UpperCase();
        (field.Validator, field.CharacterLimit) = (validator, 2);
        Click(new(200, 140));
        Type("ab");
        field.Caret = 1;
        Type("c");
        Assert.Equal(("AB", 3), (field.Content, validator.Asked));
    }

    [Fact]
    public void Values_set_by_code_are_announced_when_they_change()
    {
        var heard = new List<string>();
        var (slider, toggle, bar, list) = (Place<Slider>(default), Place<Toggle>(default), Place<Scrollbar>(default), Place<Dropdown>(default));
        list.Options = [new("a"), new("b")];
        slider.Changed.Add(v => heard.Add($"slider {v}"));
        toggle.Changed.Add(v => heard.Add($"toggle {v}"));
        bar.Changed.Add(v => heard.Add($"bar {v}"));
        list.Changed.Add(v => heard.Add($"list {v}"));
        for (var i = 0; i < 2; i++)
            (slider.Value, toggle.IsOn, bar.Value, list.Value) = (7, true, 1, 5);
        Assert.Equal(["slider 1", "toggle True", "bar 1", "list 1"], heard);
    }

    [Fact]
    public void A_slider_follows_the_pointer_and_its_handle_does_not_jump_when_gripped()
    {
        var slider = Place<Slider>(new(100, 100, 400, 40));
        var handle = Place<Image>(new(0, 0, 40, 0), slider.Transform).Area;
        handle.Pivot = new(0.5f);
        handle.AnchoredPosition = default;
        slider.Handle = handle;
        slider.Value = 0.5f;
        Press(new(310, 120));
        Assert.Equal(0.5f, slider.Value);
        MoveTo(new(410, 120));
        Assert.Equal(0.75f, slider.Value, 3);
        Release(new(900, 120));
        Assert.Equal(1, slider.Value);
        Click(new(200, 120));
        Assert.Equal(0.25f, slider.Value, 3);
    }

    [Fact]
    public void A_small_part_of_a_long_list_has_a_handle_that_can_be_gripped_without_a_jump()
    {
        var bar = Place<Scrollbar>(new(100, 100, 20, 400));
        var track = Place<Image>(new(0, 40, 20, 320), bar.Transform).Area;
        var handle = Place<Image>(new(0, 0, 0, 80), track).Area;
        (handle.Pivot, handle.AnchoredPosition) = (new(0.5f), default);
        (bar.Direction, bar.Handle, bar.Size, bar.Value) = (SliderDirection.BottomToTop, handle, 0, 0.5f);
        Press(new(110, 330));
        Assert.Equal(0.5f, bar.Value);
        MoveTo(new(110, 410));
        Assert.Equal(0.75f, bar.Value, 3);
    }

    [Fact]
    public void In_a_group_one_toggle_is_on()
    {
        var group = Place<ToggleGroup>(default);
        var toggles = Enumerable.Range(0, 3).Select(i => Place<Toggle>(new(100 * i, 0, 80, 80))).ToArray();
        foreach (var toggle in toggles)
            toggle.Group = group;
        toggles[0].IsOn = true;
        Click(new(140, 40));
        Assert.Equal([false, true, false], toggles.Select(t => t.IsOn));
        Click(new(140, 40));
        Assert.Equal([false, true, false], toggles.Select(t => t.IsOn));
        group.AllowsNone = true;
        Click(new(140, 40));
        Assert.Null(group.Active);
    }

    [Fact]
    public void A_dropdown_opens_takes_a_choice_and_closes_on_a_press_beside_it()
    {
        var list = Place<Dropdown>(new(100, 500, 200, 50));
        list.Options = [new("first"), new("second"), new("third")];
        var rows = Place<VerticalLayout>(new(0, -150, 200, 150), list.Transform);
        (rows.ExpandsWidth, list.Template) = (true, (RectTransform)rows.Transform);
        var item = Place<Toggle>(new(0, 0, 200, 50), rows.Transform);
        item.SceneObject.Add<LayoutElement>().PreferredHeight = 50;
        var label = Place<Text>(new(0, 0, 200, 50), item.Transform);
        label.RaycastTarget = false;
        item.SceneObject.Add<DropdownItem>().Label = label;
        rows.SceneObject.SetActive(false);
        Click(new(150, 520));
        Assert.True(list.IsOpen);
        Frame();
        Assert.Equal(["first", "second", "third"], Scenes.Roots.SelectMany(static root => root.GetAllInChildren<DropdownItem>()).Select(static row => row.Label!.Content));
        Click(new(120, 425));    // the second of three rows below
        Assert.Equal(1, list.Value);
        Assert.False(list.IsOpen);
        Click(new(150, 520));
        Frame();
        Click(new(900, 900));
        Frame();
        Assert.False(list.IsOpen);
        Assert.Equal(1, list.Value);
        Assert.Empty(Errors);
    }

    public sealed class Door : Behaviour
    {
        public List<string> Calls { get; } = [];

        public void Open() => Calls.Add("open");

        public void Turn(int degrees) => Calls.Add($"turn {degrees}");

        public void Show(bool isOn) => Calls.Add($"show {isOn}");

        public void Fail() => throw new InvalidOperationException("stuck");
    }

    [Fact]
    public async Task Content_wires_a_control_to_methods_by_name()
    {
        var door = Place<Door>(default);
        var toggle = Place<Toggle>(default);
        toggle.Changed.Add(new SignalCall(door, "Fail"));
        toggle.Changed.Add(new SignalCall(door, "Open"));
        toggle.Changed.Add(new SignalCall(door.SceneObject, "Turn", "90"));
        toggle.Changed.Add(new SignalCall(door, "Show"));
        toggle.Changed.Add(new SignalCall(door, "Missing"));
        var next = toggle.Changed.Next();
        toggle.IsOn = true;
        Assert.Equal(["open", "turn 90", "show True"], door.Calls);
        Assert.Equal(2, Errors.Count());
        Frame();
        Assert.True(await next);
        door.SceneObject.DestroyNow();
        toggle.IsOn = false;
        Assert.Equal(2, Errors.Count());
    }

    [Fact]
    public void A_template_wires_its_button_and_every_copy_calls_its_own_window()
    {
        var content = DataFolders.Content;
        DataFolders.Content = Directory.CreateTempSubdirectory().FullName;
        try
        {
            File.WriteAllText(Path.Combine(DataFolders.Content, "window.xml"), """
                <Rect name="Window">
                  <Door/>
                  <Rect name="Close"><Image/><Button><Clicked><calls><SignalCall target="Window" method="Open"/></calls></Clicked></Button></Rect>
                </Rect>
                """);
            var template = Assets.Template("window")!;
            var (first, second) = (template.Copy(Canvas.Transform), template.Copy(Canvas.Transform));
            first.GetInChildren<Button>()!.Clicked.Invoke();
            Assert.Single(first.Get<Door>()!.Calls);
            Assert.Empty(second.Get<Door>()!.Calls);
            Assert.Empty(Errors);
        }
        finally
        {
            Directory.Delete(DataFolders.Content, true);
            DataFolders.Content = content;
        }
    }

    [Fact]
    public void A_flung_list_glides_on_and_springs_back_at_its_end()
    {
        var scroll = Place<ScrollRect>(new(100, 100, 400, 400));
        var content = Place<Image>(new(0, 0, 400, 1000), scroll.Transform);
        (scroll.Content, scroll.Horizontal) = (content.Area, false);
        Drag(new(300, 400), new(300, 250));
        var released = content.Area.AnchoredPosition.Y;
        GameLoop.Play(0.3);
        Assert.True(content.Area.AnchoredPosition.Y < released - 20);
        Drag(new(300, 150), new(300, 480));
        Drag(new(300, 150), new(300, 480));
        Assert.True(content.Area.AnchoredPosition.Y > 0);
        GameLoop.Play(2);
        Assert.Equal(0, content.Area.AnchoredPosition.Y, 1);
        Assert.Equal(0, scroll.VerticalNormalizedPosition, 2);
    }

    [Fact]
    public void A_scroll_bar_is_there_only_while_something_can_be_scrolled()
    {
        var scroll = Place<ScrollRect>(new(100, 100, 400, 400));
        var content = Place<Image>(new(0, 0, 400, 400), scroll.Transform);
        var bar = Place<Scrollbar>(new(600, 100, 40, 400));
        (scroll.Content, scroll.Horizontal, scroll.VerticalBar) = (content.Area, false, bar);
        Frame();
        Assert.False(bar.SceneObject.IsActive);
        content.Area.SetHeight(1000);
        Frame();
        Assert.True(bar.SceneObject.IsActive);
    }

    [Fact]
    public void A_scroll_bar_follows_the_list_and_its_handle_may_be_kept_longer()
    {
        var scroll = Place<ScrollRect>(new(100, 100, 400, 400));
        var content = Place<Image>(new(0, -1600, 400, 2000), scroll.Transform);
        var bar = Place<Scrollbar>(new(600, 100, 40, 400));
        (scroll.Content, scroll.Horizontal, scroll.VerticalBar) = (content.Area, false, bar);
        Frame();
        Assert.Equal((0.2f, 1), (bar.Size, bar.Value));
        bar.Changed.Add(_ => bar.Size = 0.5f);
        scroll.VerticalNormalizedPosition = 0.25f;
        Frame();
        Frame();
        Assert.Equal((0.5f, 0.25f), (bar.Size, bar.Value));
        content.Area.SetHeight(1000);
        Frame();
        Assert.NotEqual(0.25f, bar.Value);
    }
}
