/*
 * Drives clicks, presses, text fields and toggles by hand and checks what their bindings do to
 * methods, commands and properties. A test adds the engine component and its bindings to Place,
 * sets their paths, then switches Place on with SetActive or lets Bind do it as the last step.
 * After that it raises the event itself and compares what was counted or recorded. The bindings
 * that work both ways are tested in each direction and with the way back to the property closed.
 */
using Binding;
using Engine;

namespace Toolkit.Tests.Bindings;

public class InputBindingTests : BindingTest
{
    /// <summary>
    /// Offers a method that a ClickBinding can find by the name in its Path.
    /// </summary>
    class Counter : BaseBindingBehaviourTarget
    {
        public int Count;

        public void Add() => Count++;
    }

    static PointerEvent Pointer() => new();

    [Fact]
    public void A_click_calls_the_nearest_target_of_a_level()
    {
        var outer = new SceneObject("Outer").Add<Counter>();
        Place.Transform.SetParent(outer.Transform, false);
        var second = Place.Add<Counter>();   // the model before it has no such method
        var click = Place.Add<ClickBinding>();
        click.Path = "Add";
        Place.SetActive(true);
        click.OnPointerClick(Pointer());
        // Of the targets on one object the first is asked, here the model, which lacks Add. The
        // second one is passed over and the search goes on at the parent, so the outer counter
        // gets the click.
        Assert.Equal((1, 0), (outer.Count, second.Count));
    }

    [Fact]
    public void A_click_without_a_method_does_nothing()
    {
        var click = Place.Add<ClickBinding>();
        // No target has a method of this name. The click is then ignored without a message, which
        // the empty Texts show.
        click.Path = "Sleep";
        Place.SetActive(true);
        click.OnPointerClick(Pointer());
        Assert.Empty(Texts);
    }

    [Fact]
    public void Buttons_invoke_commands()
    {
        var (plain, numbered, sound) = (new CommandProperty(), new CommandIntProperty(), new AudioClipCommand());
        (Target.Second, Target.Third) = (numbered, sound);
        var heard = new List<object>();
        plain.Subscribe(unit => heard.Add(unit));
        numbered.Subscribe(number => heard.Add(number));
        sound.Subscribe(clip => heard.Add(clip));
        var button = Place.Add<Button>();
        var number = Place.Add<ButtonCommandIntBinding>();
        (number.Path, number.Value) = ("Second", 3);
        var noise = Place.Add<AudioClipCommandBinding>();
        (noise.Path, noise.Clip) = ("Third", new("event:/Bell"));
        // Bound last, because nothing switches Place on afterwards: the paths, the number and the
        // clip of the other bindings must be set by now.
        Bind<ButtonCommandBinding>(plain);

        Target.ForceUpdateProperties();   // leaves each of them once on the button
        button.Clicked.Invoke();
        // The order is the one in which the bindings were added to the button, not the one of the
        // subscriptions. Each sends its own argument, and the plain command sends a Unit.
        Assert.Equal([3, new EventReference("event:/Bell"), System.Reactive.Unit.Default], heard);
    }

    [Fact]
    public void Authored_calls_follow_commands_and_switches()
    {
        var (isOpen, command) = (new BoolProperty(), new CommandProperty());
        Target.Second = command;
        var calls = new List<string>();
        var action = Place.Add<ActionCommandBinding>();
        action.Path = "Second";
        action.Action.Add(() => calls.Add("command"));
        Bind<ActionBoolBinding>(isOpen, b =>
        {
            b.TrueAction.Add(() => calls.Add("true"));
            b.FalseAction.Add(() => calls.Add("false"));
        });
        command.Invoke();
        isOpen.Value = true;
        // The first "false" comes from binding alone: isOpen starts as false and its action runs
        // at once, before the command is invoked.
        Assert.Equal(["false", "command", "true"], calls);
    }

    [Fact]
    public void A_press_is_told_and_ends_when_its_object_disappears()
    {
        var pressed = new BoolProperty();
        var trigger = Place.Add<EventTrigger>();
        Bind<ButtonIsPressedBinding>(pressed);
        var changes = new List<bool>();
        pressed.OnValueChanged += _ => changes.Add(pressed.Value);

        trigger.OnPointerDown(Pointer());
        trigger.OnPointerDown(Pointer());
        trigger.OnPointerUp(Pointer());
        trigger.OnPointerDown(Pointer());
        Place.SetActive(false);
        // The second press without a release is told again, hence two times true at the start. The
        // last false has no release behind it: it comes from switching the object off during a
        // press.
        Assert.Equal([true, true, false, true, false], changes);
    }

    [Fact]
    public void A_text_field_and_its_property_follow_each_other()
    {
        var name = new StringProperty("Ann");
        var field = Place.Add<InputField>();
        var binding = Bind<InputFieldBinding>(name);
        Assert.Equal("Ann", field.Content);
        field.Content = "Bob";
        Assert.Equal("Bob", name.Value);
        binding.ChangePropertyValue = false;
        field.Content = "Cid";
        // The closed way is the one from the field to the property. The field keeps "Cid" and the
        // name stays "Bob".
        Assert.Equal("Bob", name.Value);
        (binding.ChangePropertyValue, name.FormatString) = (true, "Chef {0}");
        // The field now shows the formatted text while it may write to the property again. If that
        // text were written back, the name would become "Chef Dan".
        name.Value = "Dan";
        Assert.Equal(("Chef Dan", "Dan"), (field.Content, name.Value));
    }

    [Fact]
    public void A_finished_text_counts_once_each_time_the_field_is_used()
    {
        var done = new CommandProperty();
        int times = 0;
        done.Subscribe(_ => times++);
        var field = Place.Add<InputField>();
        Bind<InputFieldSubmitBinding>(done, b => b.SubmitOnDeselect = true);

        // Submitting and then leaving the field both ask for the command, but one visit counts
        // once. The next Selected starts a new visit, so leaving counts again although the text is
        // the same.
        field.Selected.Invoke("");
        field.Submitted.Invoke("Ann");
        field.Deselected.Invoke("Ann");
        Assert.Equal(1, times);
        field.Selected.Invoke("Ann");
        field.Deselected.Invoke("Ann");
        Assert.Equal(2, times);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_toggle_and_its_property_follow_each_other(bool invert)
    {
        var music = new BoolProperty(true);
        var toggle = Place.Add<Toggle>();
        var binding = Bind<ToggleBoolBinding>(music, b => b.Invert = invert);
        Assert.Equal(!invert, toggle.IsOn);
        // The toggle stands at !invert, so this is a real change in both cases. With invert it
        // goes from off to on and the property still becomes false.
        toggle.IsOn = invert;
        Assert.False(music.Value);
        music.Value = true;
        Assert.Equal(!invert, toggle.IsOn);
        binding.ChangePropertyValue = false;
        toggle.IsOn = invert;
        // With the way back closed the toggle moves alone and the property keeps its true.
        Assert.True(music.Value);
    }
}
