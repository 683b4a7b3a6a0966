/*
 * Checks the string extensions that read numbers, split names, find parts and add rich text tags,
 * and the column layout of SetOfValuesPrinter. The number readers return whether they found one
 * and hand it out through an out parameter, which is 0 on failure for whole numbers. Nothing is
 * shared between the tests.
 */
using Varnholt.Tools;

namespace Toolkit.Tests.Tools;

public class StringExtensionsTests
{
    /// <summary>
    /// With skip set, leading text is passed over, so "abc42def" gives 42; without it the number
    /// must come first. Reading stops at the first character that is no digit.
    /// </summary>
    [Theory]
    [InlineData("12-5", false, true, 12)]
    [InlineData("abc42def", true, true, 42)]
    [InlineData("x7", false, false, 0)]
    [InlineData("none", true, false, 0)]
    [InlineData("", true, false, 0)]
    [InlineData(null, false, false, 0)]
    public void A_number_is_read_from_the_front(string? text, bool skip, bool found, int expected)
    {
        Assert.Equal(found, text.ParseIntFromBegin(out int value, skip));
        Assert.Equal(expected, value);
    }

    /// <summary>
    /// The minus counts as a separator here, so "12-5" ends in 5, whereas the reader of fractions
    /// takes "-2.25" with its sign.
    /// </summary>
    [Theory]
    [InlineData("12-5", true, 5)]
    [InlineData("12-", false, 0)]
    [InlineData(null, false, 0)]
    public void A_number_is_read_from_the_end(string? text, bool found, int expected)
    {
        Assert.Equal(found, text.ParseIntFromEnd(out int value));
        Assert.Equal(expected, value);
    }

    /// <summary>
    /// Eleven digits exceed int.MaxValue, 2147483647. This throws, while text without a number just
    /// returns false.
    /// </summary>
    [Fact]
    public void A_number_that_is_too_long_is_an_error() =>
        Assert.Throws<OverflowException>(() => "99999999999".ParseIntFromBegin(out _));

    [Fact]
    public void Fractions_are_read_with_a_point_in_every_country()
    {
        Assert.True("1.5 s".ParseFloatFromBegin(out float front));
        Assert.True("x-2.25".ParseFloatFromEnd(out float end));
        Assert.False("1-2".ParseFloatFromBegin(out _));
        Assert.Equal((1.5f, -2.25f), (front, end));
    }

    [Fact]
    public void Names_are_split_and_joined()
    {
        // A run of capitals stays together and its last one opens the next word: XMLNode becomes
        // XML Node.
        Assert.Equal("parse XML Node", "parseXMLNode".SplitCamelCase());
        Assert.Equal("Parse XML Node", "parseXMLNode".SplitPascalCase());
        Assert.Equal("SnakeCaseName", "snake_case_name".ToTitleCase());
        Assert.Equal("Two Words", "two words".ToProperCase());
    }

    [Fact]
    public void Parts_of_a_text_are_found_and_changed()
    {
        Assert.Equal(4, "a,b,c".IndexOfNth('c', 1));
        // Occurrences count from 1: the commas stand at 1 and 3, so the second gives 3. A count of
        // 0 or one too high gives -1.
        Assert.Equal(3, "a,b,c".IndexOfNth(',', 2));
        Assert.Equal(-1, "a,b,c".IndexOfNth(',', 3));
        Assert.Equal(-1, "a,b,c".IndexOfNth(',', 0));
        Assert.Equal("a\\b", "a\\\\b".RemoveEscapeChars('\\'));
        Assert.Equal("a.b", "a.b.json".WithoutExtension());
        Assert.Equal("a\\b", "a/b".NormalizePath());
        Assert.Equal([1, -2, 3], "1, -2,3".ToIntArray());
        Assert.Equal(["a", "b"], "a , b".ToStrArray());
        // A part that is no number fails the whole list and is not skipped.
        Assert.Throws<FormatException>(() => "1,x".ToIntArray());
        Assert.Throws<ArgumentNullException>("input", () => ((string)null!).ReplaceAt(0, 'a'));
        Assert.False(StringExtensions.Contains(null, "a", StringComparison.Ordinal));
    }

    [Fact]
    public void Rich_text_tags_surround_the_text()
    {
        // A Color is written with its alpha as eight digits; a colour given as text is taken as it
        // is, with only the # added.
        Assert.Equal("<color=#FF0000FF>5</color>", StringColorFormatter.GetColored(5, Engine.Color.Red));
        Assert.Equal("<color=#ff0000>a</color>", "a".SetColor("ff0000"));
        Assert.Equal("<size=80%>a</size>", "a".SetSizeInPercent(80));
    }

    [Fact]
    public void Named_values_stand_in_columns()
    {
        // The first two entries fill 14 of the 15 characters, so the third moves to a new line.
        var printer = new SetOfValuesPrinter("Frame") { LineWidth = 15 };
        printer.AddVarValue("1").AddVarName("ms").AddVarValue("60").AddVarName("fps").AddVarValue("3").AddVarName("gc");

        Assert.Equal("Frame: \n  1:ms  60:fps\n  3:gc ".ReplaceLineEndings(), printer.Print());
        // Three values now face four names, which is reported as text and not as an exception.
        Assert.Equal("Error: names and values counts are different!", printer.AddVarName("x").Print());
    }
}
