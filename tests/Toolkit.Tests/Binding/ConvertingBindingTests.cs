/*
 * Checks how bindings turn a bound property into a yes or no, a whole number or a colour, and how
 * one of them writes a number back. The theories take properties of many types from tables and
 * hand them to Bind with a small recording behaviour. Lamp and Number append to their Shown list
 * on each OnValueUpdated, so a test compares the number and order of the updates as well as the
 * values. Settings are made in the callback of Bind, or on an object that is still switched off,
 * because the first update comes when the binding starts.
 */
using Binding;
using Engine;
using static Binding.BoolCheckType;

namespace Toolkit.Tests.Bindings;

public class ConvertingBindingTests : BindingTest
{
    /// <summary>
    /// Steak has the value 2, which the tables expect both as the text "2" and as a number.
    /// </summary>
    enum Dish { None, Soup, Steak }

    [Flags]
    enum Extras { Salt = 1, Pepper = 2, Garlic = 4 }

    /// <summary>
    /// Keeps the instant flag beside the answer, so that a test can tell the first update from a
    /// later change.
    /// </summary>
    class Lamp : BoolBinding
    {
        public readonly List<(bool On, bool Instant)> Shown = [];

        protected override void OnValueUpdated(bool instant) => Shown.Add((BoolValue, instant));
    }

    class Number : IntBinding
    {
        public readonly List<int> Shown = [];

        protected override void OnValueUpdated(bool instant) => Shown.Add(IntValue);
    }

    /// <summary>
    /// A property that has a length but tells no value changes: the accessors of OnValueChanged
    /// drop their handlers, and SubscribeOnValueChanged throws. A binding can therefore follow it
    /// through OnCountChanged alone.
    /// </summary>
    class Row : IProperty, ICountOfListProperty
    {
        int _count;

        public event Action<bool>? OnValueChanged { add { } remove { } }
        public event Action? OnCountChanged;

        public int Count
        {
            get => _count;
            set
            {
                _count = value;
                OnCountChanged?.Invoke();
            }
        }

        public IDisposable SubscribeOnValueChanged(Action<bool> handler) => throw new NotSupportedException();
        public string? InstanceName { get; set; }
        public string GetFormattedString(string text) => text;
        public string FormatString { get; set; } = "";
        public object ToObject() => this;
        public bool IsEmpty() => false;
    }

    /// <summary>
    /// Each entry holds the property, the check, its reference, its upper limit and the answer.
    /// InRange takes its limits in either order: with "5" and "2" the 5 fits and the 1 does not.
    /// Two numbers in the reference, as in "3 7", replace the limit of 100, so 8 is outside. Garlic
    /// with Pepper is 6: it equals 4 because that bit is in it, but Greater compares the whole 6
    /// with 5.
    /// </summary>
    public static TheoryData<IProperty, BoolCheckType, string, string, bool> Answers() => new()
    {
        { new BoolProperty(true), EmptyNull, "0", "0", true },
        { new IntProperty(3), BoolCheckType.Boolean, "0", "0", true },
        { new FloatProperty(float.NaN), BoolCheckType.Boolean, "0", "0", true },
        { new IntProperty(0), Equal, "1, 2", "0", true },             // the blank stands for a 0
        { new IntProperty(0), Equal, "1,2", "0", false },
        { new IntProperty(0), Equal, "", "0", true },
        { new IntProperty(0), Equal, "none", "0", true },
        { new FloatProperty(0.5f), Greater, "9,0.4", "0", true },     // one is enough
        { new LongProperty(5), Less, "5", "0", false },
        { new IntProperty(5), InRange, "5", "2", true },
        { new IntProperty(1), InRange, "5", "2", false },
        { new IntProperty(7), InRange, "3 7", "100", true },
        { new IntProperty(8), InRange, "3 7", "100", false },
        { new IntProperty(0), EmptyNull, "0", "0", true },
        { new StringProperty(""), BoolCheckType.Boolean, "0", "0", true },
        { new StringProperty(null), BoolCheckType.Boolean, "0", "0", true },
        { new StringProperty("FALSE"), BoolCheckType.Boolean, "0", "0", false },
        { new StringProperty(" false"), BoolCheckType.Boolean, "0", "0", true },
        { new StringProperty("no"), BoolCheckType.Boolean, "0", "0", true },
        { new StringProperty("1.0"), Equal, "1", "0", false },
        { new StringProperty("b"), Greater, "a", "0", true },
        { new StringProperty(""), Less, "a", "0", false },
        { new StringProperty(), EmptyNull, "0", "0", true },
        { new SpriteProperty(), EmptyNull, "0", "0", true },
        { new EnumProperty<Dish>(Dish.Steak), Equal, "2", "0", true },
        { new EnumProperty<Dish>(Dish.Steak), EmptyNull, "0", "0", false },
        { new FlagProperty<Extras>(Extras.Garlic | Extras.Pepper), Equal, "4", "0", true },
        { new FlagProperty<Extras>(Extras.Salt | Extras.Pepper), Equal, "4", "0", false },
        { new FlagProperty<Extras>(Extras.Garlic | Extras.Pepper), Greater, "5", "0", true },
        { new Row { Count = 2 }, Greater, "1", "0", true },
    };

    [Theory]
    [MemberData(nameof(Answers))]
    public void Any_property_becomes_yes_or_no(IProperty property, BoolCheckType check, string reference, string most, bool answer)
    {
        var lamp = Bind<Lamp>(property, l => (l.CheckType, l.RefValue, l.MaxValue) = (check, reference, most));
        // One entry means that the settings made in the callback caused no second update, and true
        // means that the first one was instant.
        Assert.Equal([(answer, true)], lamp.Shown);
        var inverted = new SceneObject("Inverted", Place.Transform);
        // Switched off until the path and the check are set, so that the second lamp starts with
        // all its settings and shows one answer, the opposite one.
        inverted.SetActive(false);
        lamp = inverted.Add<Lamp>();
        (lamp.Path, lamp.CheckType, lamp.RefValue, lamp.MaxValue, lamp.Invert) = ("Value", check, reference, most, true);
        inverted.SetActive(true);
        Assert.Equal([(!answer, true)], lamp.Shown);
    }

    [Fact]
    public void Only_another_answer_is_shown()
    {
        // With the default check 2 and 3 are both a yes, so neither the change nor the forced
        // update adds an entry. Only 0 turns the answer, and as a live change it comes with
        // instant false.
        var coins = new IntProperty(2);
        var lamp = Bind<Lamp>(coins);
        coins.Value = 3;
        Target.ForceUpdateProperties();
        Assert.Single(lamp.Shown);
        coins.Value = 0;
        Assert.Equal((false, false), lamp.Shown[1]);
    }

    [Fact]
    public void A_property_without_an_answer_shows_nothing()
    {
        var lamp = Bind<Lamp>(new ColorProperty(Color.Red));
        Assert.Empty(lamp.Shown);
        // Reading the value before there is an answer throws instead of returning false.
        Assert.Throws<InvalidOperationException>(() => lamp.BoolValue);
    }

    [Fact]
    public void The_length_of_a_list_is_followed()
    {
        var row = new Row();
        var lamp = Bind<Lamp>(row);
        row.Count = 1;
        // The empty list gives the first no. The change of the count arrives as instant too,
        // unlike a changed value of a number.
        Assert.Equal([(false, true), (true, true)], lamp.Shown);
        lamp.DestroyNow();
        row.Count = 0;
        // Still two entries: a destroyed binding must no longer listen to OnCountChanged.
        Assert.Equal(2, lamp.Shown.Count);
    }

    /// <summary>
    /// A null means that the binding is not updated at all. The long is 4294967297, of which the
    /// lower 32 bits are kept, and they make 1. Blanks around a number are accepted, a letter after
    /// it is not.
    /// </summary>
    public static TheoryData<IProperty, int?> Numbers() => new()
    {
        { new IntProperty(-4), -4 },
        { new StringProperty(" -12 "), -12 },
        { new StringProperty("12a"), null },
        { new LongProperty { Value = (1L << 32) + 1 }, 1 },
        { new EnumProperty<Dish>(Dish.Steak), 2 },
        { new Row { Count = 3 }, 3 },
        { new FloatProperty(1), null },
        { new BoolProperty(true), null },
    };

    [Theory]
    [MemberData(nameof(Numbers))]
    public void Many_properties_become_a_whole_number(IProperty property, int? number) =>
        Assert.Equal(number is { } n ? [n] : [], Bind<Number>(property).Shown);

    /// <summary>
    /// The results are compared as text, so one test serves all four types. Dish has no member with
    /// the value 12, so the enum prints the bare number.
    /// </summary>
    public static TheoryData<IProperty, string> Writable() => new()
    {
        { new IntProperty(), "12" },
        { new StringProperty("0"), "12" },
        { new LongProperty(), "12" },
        { new EnumProperty<Dish>(), "12" },
    };

    [Theory]
    [MemberData(nameof(Writable))]
    public void Switching_an_object_on_writes_its_number(IProperty property, string text)
    {
        // The number must be in its field before the object is switched on, since that is when it
        // is written.
        Bind<EnumValueBinding>(property, b => Author(b, "value", 12));
        Assert.Equal(text, property.ToString());
    }

    /// <summary>
    /// Bit 32 acts as bit 0, as C# uses the lower five bits of a shift count for an int. So 1 has
    /// it set and gives red. With 0 the red pair fails, and bit 1 is clear, which gives blue. With
    /// 2 bit 0 is clear and bit 1 is set, so neither pair fits and the default green remains.
    /// </summary>
    [Theory]
    [InlineData(1, "#FF0000")]
    [InlineData(0, "#0000FF")]
    [InlineData(2, "#00FF00")]
    public void The_first_bit_that_fits_gives_the_colour(int bits, string color)
    {
        Bind<SpriteRendererColorBitmaskBinding>(new IntProperty(bits), b =>
        {
            Author(b, "default", Color.Green);
            Author(b, "elements", new[] { Pair(Color.Red, 32, BitmaskBitState.Set), Pair(Color.Blue, 1, BitmaskBitState.Clear) });
        });
        // The colour prints its alpha as well, and FF is opaque.
        Assert.Equal(color + "FF", Place.Get<SpriteRenderer>()!.Color.ToString());

        // Sets the fields by name, so the names here must be kept the same as those in
        // BitmaskColorPair.
        static SpriteRendererColorBitmaskBinding.BitmaskColorPair Pair(Color color, byte bit, BitmaskBitState state)
        {
            var pair = new SpriteRendererColorBitmaskBinding.BitmaskColorPair();
            Author(pair, "color", color);
            Author(pair, "bit", bit);
            Author(pair, "state", state);
            return pair;
        }
    }
}
