/*
 * Checks the properties themselves, without any view: which writes are announced, in what order
 * listeners hear them, and how a property describes its content. A change goes first to the
 * handlers of OnValueChanged, which get a bool, and then to the observers added with Subscribe,
 * which get the value. Follow records those bools from the moment it is called, so tests bring a
 * property into its starting state first. Several tests write from inside a listener or let one
 * throw, because the order and the state left behind are part of what is promised.
 */
using Binding;
using Binding.Base;
using Engine;

namespace Toolkit.Tests.Bindings;

public class PropertyTests : ToolkitTest
{
    /// <summary>
    /// The numbers count: tests write 1 for Soup and 2 for Steak through SetInt.
    /// </summary>
    enum Dish { None, Soup, Steak }

    [Flags]
    enum Extras { Salt = 1, Pepper = 2 }

    static List<bool> Follow(IProperty property)
    {
        var changes = new List<bool>();
        property.OnValueChanged += changes.Add;
        return changes;
    }

    [Fact]
    public void Only_another_value_is_announced_and_says_whether_it_is_shown_at_once()
    {
        var coins = new IntProperty(5);
        var changes = Follow(coins);

        coins.Value = 5;
        Assert.Empty(changes);
        coins.Value = 6;
        coins.SetValue(7, true);
        // Announces although 7 is already there, while OnNext with the same 7 stays silent. That
        // makes three entries, not four.
        coins.SetValueAndMarkDirty(7, false);
        coins.OnNext(7);
        Assert.Equal([false, true, false], changes);
    }

    public static TheoryData<Action, IProperty> WritesThatChangeNothing()
    {
        var number = new FloatProperty(float.NaN);
        var text = new StringProperty("soup");
        var zero = new FloatProperty(0);
        var color = new ColorStrStrProperty(new(Color.Red, "a", "b"));
        var dish = new EnumProperty<Dish>(Dish.Soup);
        var sprite = new SpriteProperty();
        var fade = new AlphaFadeProperty(0.5f, 1);
        var counted = new FluidLongProperty();
        // Writes made here come before Follow and are therefore not counted; they only give the
        // property the value that is written again later.
        counted.SetValue(5, 1);
        var moved = new FluidDoubleProperty();
        moved.SetValue(3);
        // The cases are those where a simple comparison could go wrong: NaN counts as equal to
        // itself, a second string object with the same letters is equal, and -0 equals 0. The
        // colour within a pair is compared with a tolerance. A new duration or a reset does not
        // make the same number a change.
        return new()
        {
            { () => number.Value = float.NaN, number },
            { () => text.Value = new string("soup".AsSpan()), text },
            { () => zero.Value = -0f, zero },
            { () => color.Value = new(Color.Red with { G = 1e-6f }, "a", "b"), color },
            { () => dish.SetInt(1), dish },
            { () => sprite.FlipX = false, sprite },
            { () => fade.SetForce(0.5f), fade },
            { () => counted.SetValue(5, 2), counted },
            { () => moved.SetValueAndReset(3), moved },
        };
    }

    [Theory]
    [MemberData(nameof(WritesThatChangeNothing))]
    public void Equal_values_are_not_announced(Action write, IProperty property)
    {
        var changes = Follow(property);
        write();
        Assert.Empty(changes);
    }

    [Fact]
    public void Changes_of_how_a_value_is_shown_are_announced()
    {
        var sprite = new SpriteProperty();
        var flips = Follow(sprite);
        sprite.FlipX = true;
        Assert.Equal([true], flips);

        var counted = new FluidLongProperty();
        counted.SetValue(5, 1);
        var counts = Follow(counted);
        // The number stays 5 but is now to be shown at once, and that alone is a change.
        counted.SetValueInstant(5);
        Assert.Equal([false], counts);
        Assert.True(counted.Value.IsInstant);

        var moved = new FluidDoubleProperty();
        moved.SetValueInstant(2);
        var moves = Follow(moved);
        // Even a repeated instant write is announced, unlike SetValueAndReset with an equal
        // number.
        moved.SetValueInstant(2);
        Assert.Equal([false], moves);

        var color = new ColorProperty(Color.Red);
        var shades = Follow(color);
        // A plain colour is compared exactly, so a difference of 0.000001 counts here, though not
        // inside a ColorStrStrProperty.
        color.Value = Color.Red with { G = 1e-6f };
        Assert.Single(shades);
    }

    [Fact]
    public void A_value_is_shown_at_once_only_while_it_is_forced()
    {
        var seen = new List<bool>();
        var fade = new AlphaFadeProperty();
        // The flag is read during the announcement, as it is set only for that time and is down
        // again when the call returns.
        fade.OnValueChanged += _ => seen.Add(fade.Force);
        var scroll = new InstantFloatProperty();
        scroll.OnValueChanged += _ => seen.Add(scroll.IsInstant);
        var color = new TimedColorProperty();
        color.OnValueChanged += _ => seen.Add(color.IsInstant);

        fade.SetForce(1);
        scroll.SetInstant(1);
        color.SetInstant(Color.Red);
        Assert.Equal([true, true, true], seen);
        Assert.False(fade.Force || scroll.IsInstant || color.IsInstant);

        // The exception reaches the caller, and the flag still has to be cleared. Left standing,
        // it would make later ordinary writes look instant.
        scroll.OnValueChanged += _ => throw new InvalidOperationException("no list");
        Assert.Throws<InvalidOperationException>(() => scroll.SetInstant(0));
        Assert.False(scroll.IsInstant);
    }

    [Fact]
    public void Views_hear_a_change_before_observers_and_those_behind_a_writer_get_the_newest_value()
    {
        var heard = new List<string>();
        var coins = new IntProperty();
        coins.OnValueChanged += _ => heard.Add($"view {coins.Value}");
        coins.Subscribe(value =>
        {
            heard.Add($"first {value}");
            if (value == 1)
                coins.Value = 2;
        });
        coins.Subscribe(value => heard.Add($"second {value}"));
        // Removes what the observers heard on subscribing, so only the writes below count.
        heard.Clear();

        // The first observer writes 2 while 1 is still being passed on. That inner change runs to
        // its end through view, first and second; then the outer round goes on to the second
        // observer, which reads the newest value and so hears 2 twice, but never 1.
        coins.Value = 1;
        Assert.Equal(["view 1", "first 1", "view 2", "first 2", "second 2", "second 2"], heard);
    }

    [Fact]
    public void Views_come_and_go_during_a_change_as_the_listeners_of_a_plain_event_do()
    {
        for (int seed = 0; seed < 300; seed++)
        {
            Action<bool>? plain = null;
            var property = new IntProperty();
            // A plain C# event is the model: a round calls the listeners that were present when it
            // began, even if one is removed meanwhile, and new ones wait for the next round.
            var expected = Play(seed, listener => plain += listener, listener => plain -= listener, () => plain?.Invoke(true));
            // The same seed gives the same choices only as long as the calls come in the same
            // order, so a single deviation changes the rest of the list. SetValueAndMarkDirty
            // announces without needing another value.
            Assert.Equal(expected, Play(seed, listener => property.OnValueChanged += listener,
                listener => property.OnValueChanged -= listener, () => property.SetValueAndMarkDirty(0, true)));
        }

        // Ten listeners, each there once at most. Whoever is called may call others in, send them away or announce again.
        static List<int> Play(int seed, Action<Action<bool>> add, Action<Action<bool>> remove, Action announce)
        {
            var chance = new System.Random(seed);
            var calls = new List<int>();
            var present = new HashSet<int>();
            var listeners = new Action<bool>[10];
            for (int i = 0; i < listeners.Length; i++)
            {
                // A copy for each listener; the lambda would otherwise share i and see its last
                // value.
                int own = i;
                listeners[i] = _ =>
                {
                    calls.Add(own);
                    // Listeners can announce again from within a call. After 200 calls they only
                    // record, which lets the nested rounds run out.
                    if (calls.Count < 200)
                        Act();
                };
            }
            for (int i = 0; i < 30; i++)
                Act();
            return calls;

            void Act()
            {
                int other = chance.Next(listeners.Length);
                // One time in four it announces; otherwise it adds the drawn listener if absent
                // and removes it if present. Both numbers are drawn each time.
                if (chance.Next(4) == 0)
                    announce();
                else if (present.Add(other))
                    add(listeners[other]);
                else if (present.Remove(other))
                    remove(listeners[other]);
            }
        }
    }

    [Fact]
    public void An_observer_that_fails_is_dropped_and_the_others_go_on()
    {
        var coins = new IntProperty(1);
        int calls = 0, last = 0;
        // The message carries the count, so the text "call 1" and a final count of 1 show that the
        // failure is reported and the observer is not called again.
        coins.Subscribe(_ => throw new InvalidOperationException($"call {++calls}"));
        coins.Subscribe(value => last = value);

        coins.Value = 2;
        Assert.Equal((1, 2), (calls, last));
        Assert.Contains(Texts, text => text.Contains("call 1"));
    }

    [Fact]
    public void A_handler_leaves_with_its_subscription()
    {
        var coins = new IntProperty();
        int calls = 0;
        Action<bool> handler = _ => calls++;
        coins.OnValueChanged += handler;
        var subscription = coins.SubscribeOnValueChanged(handler);
        subscription.Dispose();
        // The handler is registered twice, once directly and once through the subscription.
        // Disposing twice must take away only one of them, so one call remains.
        subscription.Dispose();

        coins.Value = 1;
        Assert.Equal(1, calls);
    }

    /// <summary>
    /// A number is never empty here, not even 0, while null and "" are. A format changes the text
    /// but not the emptiness: "" reads as "&lt;&gt;" and still counts as empty. A pair is empty
    /// only if both halves are.
    /// </summary>
    public static TheoryData<IProperty, bool, string?> Contents() => new()
    {
        { new IntProperty(), false, "0" },
        { new BoolProperty(), false, "False" },
        { new StringProperty(), true, null },
        { new StringProperty(""), true, "" },
        { new StringProperty("soup"), false, "soup" },
        { new StringProperty { FormatString = "<{0}>" }, true, "<>" },
        { new IntProperty(7) { FormatString = "{0:00} coins" }, false, "07 coins" },
        { new SpriteProperty(), true, null },
        { new Property<(string?, string?)>(), true, "(, )" },
        { new Property<(string?, string?)>((null, "b")), false, "(, b)" },
        { new NestedProperties<NestedPropertiesData>(), false, "Binding.NestedPropertiesData" },
        { new LongProperty(-1), false, "-1" },
        { new QuaternionProperty(), false, new Quaternion().ToString() },
    };

    [Theory]
    [MemberData(nameof(Contents))]
    public void A_property_knows_whether_it_is_empty_and_how_it_reads(IProperty property, bool isEmpty, string? text)
    {
        Assert.Equal(isEmpty, property.IsEmpty());
        Assert.Equal(text, property.ToString());
    }

    [Fact]
    public void The_text_follows_the_value_and_the_format()
    {
        var coins = new IntProperty(1);
        // The text is read before each change, so one kept from an earlier call would be noticed
        // when the value or the format changes.
        Assert.Equal("1", coins.ToString());
        coins.Value = 2;
        Assert.Equal("2", coins.ToString());
        coins.FormatString = "{0}!";
        Assert.Equal("2!", coins.ToString());
        Assert.Equal("x!", coins.GetFormattedString("x"));
    }

    [Fact]
    public void Choices_are_read_and_written_as_numbers()
    {
        var dish = new EnumProperty<Dish>();
        dish.SetInt(2);
        Assert.Equal(Dish.Steak, dish.Value);
        // No Dish has this number; it is stored and read back as it is.
        dish.SetInt(99);
        Assert.Equal(99, dish.ToInt());
        IFlagProperty extras = new FlagProperty<Extras>(Extras.Salt | Extras.Pepper);
        Assert.Equal(3, extras.ToInt());
    }

    [Fact]
    public void Colours_change_in_part()
    {
        var color = new ColorProperty(new(1, 0, 0, 0.5f));
        color.SetColorOnly(Color.Blue);
        Assert.Equal(new Color(0, 0, 1, 0.5f), color.Value);
        color.SetAlpha(0.25f);
        Assert.Equal(new Color(0, 0, 1, 0.25f), color.Value);
        // Takes the colour without its transparency, so a clear black becomes an opaque one.
        color.SetOpaqueColor(Color.Clear);
        Assert.Equal(Color.Black, color.Value);
    }

    [Fact]
    public void A_command_reaches_those_who_listen_now_and_keeps_nothing()
    {
        var command = new CommandIntProperty();
        // Nobody listens yet, so this call is lost: later listeners do not hear of it.
        command.Invoke();
        var changes = Follow(command);
        // A handler on OnValueChanged does not count as a listener here; only an observer added
        // with Subscribe makes the command non-empty.
        Assert.True(command.IsEmpty());

        var heard = new List<int>();
        command.Subscribe(heard.Add);
        Assert.False(command.IsEmpty());
        Assert.Empty(heard);
        // Without an argument the observers get 0.
        command.Invoke();
        command.Invoke(3);
        Assert.Equal([0, 3], heard);
        Assert.Equal([true, true], changes);
    }
}
