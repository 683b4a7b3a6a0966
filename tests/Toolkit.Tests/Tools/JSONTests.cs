/*
 * Pins down by example how the toolkit reads and writes JSON. The first tests go through the node
 * tree, from text to nodes with JSONNode.Parse and back with ToString. The later ones send objects
 * through JSON.Serialize and JSON.Parse, with Settings as the object that mixes many kinds of
 * member. Where a test has to show that an object is unchanged or fully restored, it compares
 * serialized text, so it notices only members that the serializer writes.
 */
using System.Globalization;
using Varnholt.Tools;

namespace Toolkit.Tests.Tools;

public class JSONTests : ToolkitTest
{
    static JSONNode? Read(string text) => JSONNode.Parse(text, new JSONCache());

    /// <summary>
    /// Keys without quotation marks and a trailing comma are accepted, but the output is quoted: 12
    /// comes back as "12". A bare null stays null, while the quoted one stays a text. A member
    /// whose key is empty is dropped, so {"":1} becomes {}. The blanks inside the expected arrays
    /// are part of the format and are compared too.
    /// </summary>
    [Theory]
    [InlineData("{ \"k\" : 12 }", "{\"k\":\"12\"}")]
    [InlineData("{a:1, b:[x, {}, []],}", "{\"a\":\"1\", \"b\":[ \"x\", {}, [  ] ]}")]
    [InlineData("{\"a\":\"\"}", "{\"a\":\"\"}")]
    [InlineData("[\"x\", \"\", \"y\"]", "[ \"x\", \"\", \"y\" ]")]
    [InlineData("[null, \"null\"]", "[ null, \"null\" ]")]
    [InlineData("{\"\":1}", "{}")]
    [InlineData("[\"\\u0041\\t\"]", "[ \"A\\t\" ]")]
    public void A_text_is_read_with_some_tolerance_and_written_strictly(string text, string expected) =>
        Assert.Equal(expected, Read(text)!.ToString());

    /// <summary>
    /// Positions count from zero. An unclosed text is reported at its opening quotation mark (index
    /// 5), a missing bracket at the length of the text (11), a bad character code at its u (3), and
    /// surplus input at its first character (2).
    /// </summary>
    [Theory]
    [InlineData("{}}", "JSON Parse: Too many closing brackets", 2)]
    [InlineData("{\"a\":\"1}", "JSON Parse: Quotation marks seems to be messed up.", 5)]
    [InlineData("{\"a\":{\"b\":1", "JSON Parse: The text ends before its closing brackets", 11)]
    [InlineData("{}{}", "JSON Parse: More than one document", 2)]
    [InlineData("[\"\\u00\"]", "JSON Parse: A character code needs four hexadecimal digits", 3)]
    public void A_broken_text_is_refused_with_the_place(string text, string message, int position)
    {
        var error = Assert.Throws<JSONParseException>(() => Read(text));
        Assert.StartsWith(message, error.Message);
        Assert.Equal(position, error.Position);
    }

    /// <summary>
    /// The parser has to stop by itself here: running out of stack would end the whole test
    /// process, as .NET cannot catch that.
    /// </summary>
    [Fact]
    public void Endless_nesting_is_refused() => Assert.Throws<JSONParseException>(() => Read(new string('[', 100000)));

    [Fact]
    public void Long_and_special_texts_come_back_unchanged()
    {
        // Mixes characters that need escaping with one outside ASCII, and ends with a quotation
        // mark after 3000 plain characters, so that escaping is also needed late in a long text.
        var value = "\"quoted\" \\ \n\r\t\b\f ü " + new string('x', 3000) + "\"";
        var node = new JSONClass();
        // The indexer hands out a node even for a key that does not exist yet; setting its Value
        // is what adds the member.
        node["long \"name\""]!.Value = value;

        // Both ways of writing, compact and indented, must escape keys and values so that the
        // reader restores them.
        Assert.Equal(value, Read(node.ToString())!["long \"name\""]!.Value);
        Assert.Equal(value, Read(node.ToString(""))!["long \"name\""]!.Value);
    }

    /// <summary>
    /// Reading along a missing path gives 0 and must leave the root empty, hence the Count of 0.
    /// Only the assignment creates "a" and "b", and Add turns the missing "list" into an array.
    /// </summary>
    [Fact]
    public void Missing_members_are_created_by_writing_to_them()
    {
        var root = new JSONClass();
        Assert.Equal(0, root["a"]!["b"]!.AsInt);
        Assert.Equal(0, root.Count);

        root["a"]!["b"]!.AsInt = 5;
        root["list"]!.Add(new JSONData("x"));

        // ToString with an argument selects the indented form, with three blanks for each level.
        Assert.Equal("{ \n   \"a\" : { \n      \"b\" : \"5\"\n   }, \n   \"list\" : [ \n      \"x\"\n   ]\n}", root.ToString(""));
    }

    /// <summary>
    /// As a flag, a text that is neither true nor false counts as true unless it is empty, so even
    /// "0" is true. As a number, a text that cannot be read gives 0 instead of an exception.
    /// </summary>
    [Theory]
    [InlineData("true", true, 0)]
    [InlineData("False", false, 0)]
    [InlineData("0", true, 0)]
    [InlineData("", false, 0)]
    [InlineData("1.5", true, 1.5f)]
    public void Scalars_are_read_as_their_place_needs_them(string text, bool flag, float number)
    {
        var node = new JSONData(text);
        Assert.Equal((flag, number), (node.AsBool, node.AsFloat));
    }

    enum Tone
    {
        Low,
        High,
    }

    /// <summary>
    /// Changed combines Up and Down, a value without a name of its own, which has to survive the
    /// round trip.
    /// </summary>
    [Flags]
    enum Keys
    {
        None = 0,
        Up = 1,
        Down = 2,
    }

    /// <summary>
    /// Shows what is left out: name because it is null, _hidden because it is private and unmarked,
    /// and Hidden because it is a property that only reads. It also serves as a class that exists
    /// but does not derive from Binding.
    /// </summary>
    class Plain
    {
        public int count = 3;
        public string? name = null;
        public bool flag = false;
        int _hidden = 1;

        public int Hidden => _hidden;
    }

    /// <summary>
    /// With this attribute the written object carries its type name in "__class", which lets a
    /// member declared as Binding come back as an Axis.
    /// </summary>
    [JsonVirtualClass]
    class Binding
    {
        public string Key = "a";
    }

    sealed class Axis : Binding, IJsonPostDeserializeAsyncCallback
    {
        public float Speed;
        [JsonIgnore] public bool IsReady;

        /// <summary>
        /// IsReady is ignored by the serializer, so it can only be true after reading if this
        /// callback has run.
        /// </summary>
        public void PostDeserialize() => IsReady = true;
    }

    sealed class Settings
    {
        /// <summary>
        /// Private, so it takes part only through its attribute; Volume has no setter and could not
        /// restore it.
        /// </summary>
        [JsonSerialize] double _volume = 0.1;
        public string Title = "old";
        public Tone Tone;
        public Keys Keys;
        public int? Limit;
        public long Big;
        public DateTime At;
        public Binding? Binding;
        /// <summary>
        /// Being readonly, it cannot be replaced by the reader, which has to fill the existing
        /// instance.
        /// </summary>
        public readonly Plain Inner = new();
        public List<int> Numbers = [];
        public HashSet<string> Names = [];
        public Dictionary<Tone, float[]> Curves = [];
        public Vector2 Place { get; set; }
        [JsonIgnore] public string Secret { get; set; } = "secret";

        public double Volume { get => _volume; }

        public void SetVolume(double volume) => _volume = volume;
    }

    /// <summary>
    /// Gives the serialized members values other than their defaults, so that one lost on the way
    /// shows up. long.MaxValue does not fit exactly into a double, and the added 1234000 ticks are
    /// 123.4 milliseconds, so rounding to whole seconds would be noticed.
    /// </summary>
    static Settings Changed()
    {
        var settings = new Settings
        {
            Title = "new \"title\"",
            Tone = Tone.High,
            Keys = Keys.Up | Keys.Down,
            Limit = 7,
            Big = long.MaxValue,
            At = new DateTime(2024, 1, 31, 13, 45, 10).AddTicks(1234000),
            Binding = new Axis { Key = "x", Speed = 2.5f },
            Numbers = [1, 2],
            Names = ["b"],
            Curves = { [Tone.High] = [0.5f, 1] },
            Place = new Vector2(1.5f, -2),
        };
        settings.Inner.count = 9;
        settings.SetVolume(0.75);
        return settings;
    }

    [Fact]
    public void Public_members_are_written_and_missing_ones_left_out()
    {
        Assert.Equal("{\"count\":\"3\", \"flag\":\"False\"}", JSON.Serialize(new Plain()));
        Assert.Equal("[ \"1\", \"2\" ]", JSON.Serialize(new List<int> { 1, 2 }));
        Assert.Equal("{\"a\":\"1\"}", JSON.Serialize(new Dictionary<string, int> { ["a"] = 1 }));
        Assert.Equal("", JSON.Serialize(null));
        Assert.EndsWith("\"__class\":\"Toolkit.Tests.Tools.JSONTests+Axis\"}", JSON.Serialize(new Axis()));
        Assert.DoesNotContain("secret", JSON.Serialize(new Settings()));
    }

    [Fact]
    public void An_object_comes_back_as_it_was_in_every_country()
    {
        var culture = CultureInfo.CurrentCulture;
        var commas = (CultureInfo)CultureInfo.InvariantCulture.Clone();
        commas.NumberFormat.NumberDecimalSeparator = ",";
        try
        {
            // Writes under a decimal comma and reads under the former culture. If the writer
            // followed the culture, 0.75 would become "0,75" and not come back as the same number.
            CultureInfo.CurrentCulture = commas;
            var text = JSON.Serialize(Changed());
            CultureInfo.CurrentCulture = culture;
            var read = new Settings();
            // Kept from before the reading, so that the later check on inner.count proves that the
            // instance was filled and not exchanged.
            var inner = read.Inner;
            JSON.Parse(text, read);

            Assert.Equal(text, JSON.Serialize(read));
            Assert.Equal(0.75, read.Volume);
            Assert.Equal("new \"title\"", read.Title);
            Assert.Equal(Changed().At, read.At);
            Assert.Equal(9, inner.count);
            Assert.True(Assert.IsType<Axis>(read.Binding).IsReady);
        }
        finally
        {
            CultureInfo.CurrentCulture = culture;
        }
    }

    /// <summary>
    /// Most rows put a valid value before the bad one, so a reader that assigned while it went
    /// along would leave Title or Inner.count changed. The class names cover a type outside the
    /// family of Binding, from the platform and from this class; the last row lacks its closing
    /// bracket.
    /// </summary>
    [Theory]
    [InlineData("{\"Title\":\"x\", \"Tone\":\"Loud\"}")]
    [InlineData("{\"Title\":\"x\", \"Numbers\":\"1\"}")]
    [InlineData("{\"Inner\":{\"count\":\"5\"}, \"Big\":\"many\"}")]
    [InlineData("{\"Title\":\"x\", \"Binding\":{\"__class\":\"System.Random\"}}")]
    [InlineData("{\"Title\":\"x\", \"Binding\":{\"__class\":\"Toolkit.Tests.Tools.JSONTests+Plain\"}}")]
    [InlineData("{\"Title\":\"x\"")]
    public void A_text_that_is_wrong_somewhere_changes_nothing(string text)
    {
        var settings = new Settings();
        var before = JSON.Serialize(settings);

        Assert.ThrowsAny<Exception>(() => JSON.Parse(text, settings));

        Assert.Equal(before, JSON.Serialize(settings));
    }

    [Fact]
    public void Silent_reading_skips_what_is_wrong_with_a_warning()
    {
        // Tone starts at High, not at its default Low, to show that a skipped value keeps what was
        // there.
        var settings = new Settings { Tone = Tone.High };

        JSON.Parse("{\"Title\":\"x\", \"Tone\":\"Loud\"}", settings, silent: true);

        Assert.Equal(("x", Tone.High), (settings.Title, settings.Tone));
        Assert.Single(Texts, text => text.Contains("[JSON] [silent] "));
    }

    /// <summary>
    /// The smallest possible cycle; without a check, serializing it would recurse without end.
    /// </summary>
    sealed class Ring
    {
        public Ring? Next;
    }

    [Fact]
    public void An_object_that_holds_itself_is_refused()
    {
        var ring = new Ring();
        ring.Next = ring;
        Assert.Throws<InvalidOperationException>(() => JSON.Serialize(ring));
    }

    [Fact]
    public void Nodes_are_reused()
    {
        var cache = new JSONCache();
        // The first round has to create nodes, and the later ones must get by with those that Free
        // gave back. Init before and Free after the parsing are both part of that cycle.
        for (int i = 0; i < 3; i++)
        {
            cache.Init();
            JSONNode.Parse("{\"a\":[1, 2], \"b\":{}}", cache);
            Assert.Equal(i == 0, JSONNode.Allocations > 0);
            cache.Free();
        }
    }
}
