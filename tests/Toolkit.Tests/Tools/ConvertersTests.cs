/*
 * Tests the JSON converters that the game installs into Newtonsoft.Json's static default settings.
 * The constructor installs them and `Dispose` removes the settings, so plain `JsonConvert` calls
 * inside a test use the converters. The cases cover the exact stored text of each value, tolerant
 * reading of enumerations, and the registration of further converters. Because the settings are
 * global, tests that serialise at the same time would influence each other.
 */
using System.Collections;
using Engine;
using Newtonsoft.Json;
using Newtonsoft.Json.Converters;
using Varnholt.Tools;

namespace Toolkit.Tests.Tools;

public sealed class ConvertersTests : ToolkitTest, IDisposable
{
    /// <summary>
    /// Carries no converter of its own, so the installed settings decide how it is stored.
    /// </summary>
    enum Tone
    {
        None = 0,
        First = 1,
        Second = 2,
    }

    /// <summary>
    /// A converter named on the type goes before those in the settings, so this enumeration is read
    /// by `SafeEnumConverter`. Its safe value is not the first member, which tells it apart from a
    /// mere default of 0.
    /// </summary>
    [SafeEnumValue(Yellow), JsonConverter(typeof(SafeEnumConverter))]
    enum Paint
    {
        Red,
        Yellow,
    }

    /// <summary>
    /// `Size` follows `Paint`, so reading it correctly proves that the reader went on at the right
    /// place after a bad value.
    /// </summary>
    record struct Pot(Paint Paint, int Size);

    sealed class Names(string text)
    {
        public string Text = text;
    }

    sealed class NamesConverter : JsonConverter<Names>
    {
        public override void WriteJson(JsonWriter writer, Names? value, JsonSerializer serializer) => writer.WriteValue(value!.Text);

        public override Names ReadJson(JsonReader reader, Type objectType, Names? existingValue, bool hasExistingValue, JsonSerializer serializer) =>
            new((string)reader.Value!);
    }

    /// <summary>
    /// Throws on creation, to show that one converter that cannot be built is logged without
    /// stopping the others.
    /// </summary>
    sealed class BrokenConverter : JsonConverter
    {
        public BrokenConverter() => throw new InvalidOperationException("no luck");

        public override bool CanConvert(Type objectType) => false;

        public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer) { }

        public override object? ReadJson(JsonReader reader, Type objectType, object? existingValue, JsonSerializer serializer) => null;
    }

    public ConvertersTests() => ConvertersInstaller.Install();

    public void Dispose() => JsonConvert.DefaultSettings = null;

    /// <summary>
    /// The texts are the storage format itself: changing a name, an order or a bracket here means
    /// that data already stored no longer reads the same. Similar types differ on purpose of their
    /// converters, such as `Vector2` as an object and `Vector2Int` as an array. `int.MaxValue`
    /// would lose digits if it passed through a float.
    /// </summary>
    public static TheoryData<object, string> Values => new()
    {
        { Tone.Second, "2" },
        { new Vector2(1.5f, -2), "{\"x\":1.5,\"y\":-2.0}" },
        { new Vector2Int(3, 4), "[3,4]" },
        { new Vector3(0.1f, 2, 3), "{\"x\":0.1,\"y\":2.0,\"z\":3.0}" },
        { new Vector3Int(int.MaxValue, 2, 3), "{\"x\":2147483647,\"y\":2,\"z\":3}" },
        { new Vector4(1, 2, 3, 4), "{\"x\":1.0,\"y\":2.0,\"z\":3.0,\"w\":4.0}" },
        { new Quaternion(1, 2, 3, 4), "{\"x\":1.0,\"y\":2.0,\"z\":3.0,\"w\":4.0}" },
        { new Rect(1, 2, 3, 4), "{\"x\":1.0,\"y\":2.0,\"width\":3.0,\"height\":4.0}" },
        { new Padding(1, 2, 3, 4), "{\"left\":1.0,\"right\":2.0,\"top\":3.0,\"bottom\":4.0}" },
        { new RectInt(1, 2, 3, 4), "[1,2,3,4]" },
        { new Color(1, 0.5f, 0, 0.25f), "{\"r\":1.0,\"g\":0.5,\"b\":0.0,\"a\":0.25}" },
        { new Color32(1, 2, 3, 255), "{\"r\":1,\"g\":2,\"b\":3,\"a\":255}" },
        { new Bounds(Vector3.Zero, Vector3.One), "{\"center\":{\"x\":0.0,\"y\":0.0,\"z\":0.0},\"extents\":{\"x\":1.0,\"y\":1.0,\"z\":1.0}}" },
        { new BoundsInt(new(1, 2, 3), new(4, 5, 6)), "{\"position\":{\"x\":1,\"y\":2,\"z\":3},\"size\":{\"x\":4,\"y\":5,\"z\":6}}" },
        { new Plane(0, 1, 0, -5), "{\"normal\":{\"x\":0.0,\"y\":1.0,\"z\":0.0},\"distance\":-5.0}" },
        { Matrix4x4.Identity, "[1.0,0.0,0.0,0.0,0.0,1.0,0.0,0.0,0.0,0.0,1.0,0.0,0.0,0.0,0.0,1.0]" },
        { new BitArray(new[] { true, false, true }), "\"101\"" },
        { new HashSet<Tone> { Tone.Second }, "[2]" },
        { new DateTime(2024, 1, 31, 13, 45, 10, DateTimeKind.Utc), "\"2024-01-31T13:45:10Z\"" },
    };

    [Theory]
    [MemberData(nameof(Values))]
    public void A_value_has_one_stored_form_and_comes_back_from_it(object value, string expected)
    {
        Assert.Equal(expected, JsonConvert.SerializeObject(value));
        // The runtime type is needed, since the parameter is only known as object.
        Assert.Equal(value, JsonConvert.DeserializeObject(expected, value.GetType()));
    }

    /// <summary>
    /// Unknown, empty and null texts give the member with value 0. The expected value is typed as
    /// object because a public method cannot name the private enumeration in its signature.
    /// </summary>
    [Theory]
    [InlineData("\"Second\"", Tone.Second)]
    [InlineData("\"Third\"", Tone.None)]
    [InlineData("\"\"", Tone.None)]
    [InlineData("null", Tone.None)]
    [InlineData("1", Tone.First)]
    public void Stored_enumerations_may_be_names(string text, object expected) =>
        Assert.Equal(expected, JsonConvert.DeserializeObject<Tone>(text));

    [Fact]
    public void A_missing_optional_value_stays_missing()
    {
        // Null stays null for an optional type, while the same text gave `Tone.None` for the plain
        // one.
        Assert.Null(JsonConvert.DeserializeObject<Tone?>("null"));
        Assert.Null(JsonConvert.DeserializeObject<Vector2?>("null"));
        // The absent y takes the value 0.
        Assert.Equal(new Vector2(1, 0), JsonConvert.DeserializeObject<Vector2?>("{\"x\":1}"));
    }

    /// <summary>
    /// The second value is a nested object, which must be skipped as a whole before `Size` can be
    /// read.
    /// </summary>
    [Theory]
    [InlineData("\"Green\"")]
    [InlineData("{\"new\":{\"form\":1}}")]
    public void An_unknown_name_becomes_the_safe_value_with_an_error(string paint)
    {
        var pot = JsonConvert.DeserializeObject<Pot>($"{{\"Paint\":{paint},\"Size\":3}}");

        Assert.Equal(new Pot(Paint.Yellow, 3), pot);
        Assert.Single(Texts, text => text.Contains("Exception suppressed while deserializing object of type Paint. Default value used: Yellow."));
    }

    [Fact]
    public void The_game_adds_its_own_converters_once()
    {
        var settings = JsonConvert.DefaultSettings!();
        // The count is read again from this same settings object below, so the check relies on new
        // converters being added to it.
        int before = settings.Converters.Count;

        // Of the three, only `NamesConverter` raises the count: `BrokenConverter` cannot be
        // created, and `IntEnumConverter` is already installed. The second call repeats a known
        // type and adds nothing.
        ConvertersInstaller.InstallProjectCustom([typeof(NamesConverter), typeof(BrokenConverter), typeof(IntEnumConverter)]);
        ConvertersInstaller.InstallProjectCustom([typeof(NamesConverter)]);

        Assert.Equal(before + 1, settings.Converters.Count);
        Assert.Equal("\"a\"", JsonConvert.SerializeObject(new Names("a")));
        Assert.Contains(Texts, text => text.Contains("Cannot create JsonConverter 'Toolkit.Tests.Tools.ConvertersTests+BrokenConverter'"));
    }

    [Fact]
    public void Converters_are_found_by_where_they_come_from()
    {
        // The three searches divide converters by origin, so one that belongs to the engine must
        // not turn up among the custom ones as well.
        Assert.Contains(typeof(IntEnumConverter), ConvertersInstaller.FindEngineConverters());
        Assert.Contains(typeof(StringEnumConverter), ConvertersInstaller.FindSerializerConverters());
        Assert.Contains(typeof(NamesConverter), ConvertersInstaller.FindCustomConverters());
        Assert.DoesNotContain(typeof(IntEnumConverter), ConvertersInstaller.FindCustomConverters());
    }
}
