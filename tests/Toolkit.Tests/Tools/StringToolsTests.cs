/*
 * Checks how StringTools writes numbers, cuts commands and tokens out of a text, and caches
 * formatted strings. Methods that take the text by ref remove the piece they return and leave the
 * rest in the caller's variable, so repeated calls work their way through it. The cache is shared
 * by format: each Populate returns a holder to dispose, and the strings remain until the last
 * holder is gone.
 */
using Varnholt.Tools;

namespace Toolkit.Tests.Tools;

public class StringToolsTests
{
    /// <summary>
    /// Below 1000 the fraction is cut, but 999.95 already rounds up to 1K. One decimal is kept for
    /// small multiples, 1.25 becoming 1.3, and none for 123K. The unit is chosen before rounding,
    /// so 999999 gives 1000K. Negative amounts are not shortened.
    /// </summary>
    [Theory]
    [InlineData(999, "999")]
    [InlineData(999.95, "1K")]
    [InlineData(1000, "1K")]
    [InlineData(1250, "1.3K")]
    [InlineData(1500, "1.5K")]
    [InlineData(123456, "123K")]
    [InlineData(999999, "1000K")]
    [InlineData(1000000, "1M")]
    [InlineData(1e15, "1aa")]
    [InlineData(12.7, "12")]
    [InlineData(-1500, "-1500")]
    [InlineData(-5000000001, "-5000000001")]
    [InlineData(double.PositiveInfinity, "Infinity")]
    public void Large_amounts_are_shortened(double value, string expected) =>
        Assert.Equal(expected, StringTools.FormatNumberLiterals(value));

    [Fact]
    public void A_whole_thousand_is_still_written_out()
    {
        // For a long, shortening starts only above 1000, whereas the double 1000 already gives 1K.
        Assert.Equal("1 000", StringTools.FormatNumberLiterals(1000L));
        Assert.Equal("1K", StringTools.FormatNumberLiterals(1001L));
        Assert.Equal("qq", StringTools.GetSymbolSafe(21));
        // Past the last letter pair the power of ten is written: 1000^22 = 10^66.
        Assert.Equal("e+66", StringTools.GetSymbolSafe(22));
    }

    [Theory]
    [InlineData(999, "999")]
    [InlineData(1234567, "1 234 567")]
    [InlineData(-1000, "-1 000")]
    public void Groups_of_three_stand_apart(int value, string expected) => Assert.Equal(expected, StringTools.IntToString(value));

    [Fact]
    public void Digits_are_cut_to_their_places()
    {
        Assert.Equal("00", StringTools.NumToTwoSignString(-3));
        Assert.Equal("99", StringTools.NumToTwoSignString(150));
        Assert.Equal("9+", StringTools.NumToOneSignStringOverflow(12));
        Assert.Equal("+005", StringTools.SignedNumToThreeSignString(5));
        // The positive counterpart of int.MinValue does not fit in an int, so it has to be limited
        // to -999 without negating it first.
        Assert.Equal("-999", StringTools.SignedNumToThreeSignString(int.MinValue));
        Assert.Equal("+0", StringTools.SignedNumToString(0));
        Assert.Equal("-1 200", StringTools.SignedNumToString(-1200));
        Assert.Equal("1200", StringTools.NumToString(1200));
        Assert.Equal("07", StringTools.IntToTimeString(7));
        // Only pads to two digits; 75 is not carried over into minutes.
        Assert.Equal("75", StringTools.IntToTimeString(75));
        Assert.Equal("-05", StringTools.IntToTimeString(-5));
    }

    [Fact]
    public void Small_numbers_allocate_nothing()
    {
        // Zero bytes means that these calls must hand out ready strings for the whole range 0 to
        // 999.
        Assert.Equal(0, ToolkitTest.AllocatedBytes(() =>
        {
            for (int i = 0; i < 1000; i++)
            {
                StringTools.IntToString(i);
                StringTools.NumToTwoSignString(i);
                StringTools.NumToString((uint)i);
            }
        }));
    }

    /// <summary>
    /// A command needs text between two separators. In "a##b#c" the first pair is empty, so the
    /// second one is used and "a#" joins "c". A lone separator leaves the text as it was.
    /// </summary>
    [Theory]
    [InlineData("#cmd#text", "cmd", "text")]
    [InlineData("a##b#c", "b", "a#c")]
    [InlineData("no command", "", "no command")]
    [InlineData("one#only", "", "one#only")]
    [InlineData(null, "", null)]
    public void A_command_is_cut_out_of_its_text(string? text, string command, string? rest)
    {
        Assert.Equal(command, StringTools.ExtractCommand(ref text, '#'));
        Assert.Equal(rest, text);
    }

    [Fact]
    public void Tokens_are_taken_one_by_one()
    {
        var text = "a, b; c ";
        var tokens = new List<string>();
        for (int i = 0; i < 3; i++)
            tokens.Add(StringTools.GetToken(ref text, i == 0 ? ", " : ";", "none"));

        Assert.Equal(["a", "b", "c"], tokens);
        // The text is used up after three tokens, so the fallback is returned.
        Assert.Equal("none", StringTools.GetToken(ref text, ";", "none"));
    }

    [Fact]
    public void Removing_blanks_leaves_other_holders_of_the_text_alone()
    {
        // The literal is interned and shared with other holders, so an edit in its own memory
        // would show here. The no-break space must go as well.
        const string shared = " a\u00A0b\tc ";
        string? text = shared;

        StringTools.RemoveAllWhitespaceInplace(ref text);

        Assert.Equal("abc", text);
        Assert.Equal(7, shared.Length);
    }

    [Fact]
    public void Cached_texts_live_as_long_as_somebody_holds_their_format()
    {
        const string format = "Level {0}";
        // Caches 0, 5 and 10. The second range ends at long.MaxValue, where a counter stepping
        // past the end would overflow.
        var first = StringTools.StringCache.Populate(0, 10, 5, format);
        var second = StringTools.StringCache.Populate(long.MaxValue - 1, long.MaxValue, 1, format);
        first.Dispose();
        // Disposing twice must count once, or the share of the second holder would be released
        // too.
        first.Dispose();

        Assert.Same(StringTools.StringCache.Get(5, format, false), StringTools.StringCache.Get(5, format, false));
        // 6 is not on the steps of 5, and with false as the last argument a missing value throws.
        var error = Assert.Throws<ArgumentOutOfRangeException>(() => StringTools.StringCache.Get(6, format, false));
        Assert.Equal("String cache not found for format Level {0} with value of 6!", error.Message);

        second.Dispose();
        Assert.Throws<ArgumentOutOfRangeException>(() => StringTools.StringCache.Get(5, format, false));
        // With true the text is given although nothing is cached any more.
        Assert.Equal("Level 5", StringTools.StringCache.Get(5, format, true));
    }
}
