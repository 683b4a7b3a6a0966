using SVCore;
using Varnholt.Tools;
using static Varnholt.Tools.DateTimeExtensions;

namespace Toolkit.Tests.Tools;

public class TextValuesTests : ToolkitTest
{
    [Theory]
    [InlineData("-", false, 0, 0)]
    [InlineData(" 12 ", true, 12, 12)]
    [InlineData("1,000.00", true, 1000, 1000)]
    [InlineData("1.5", true, 0, 1.5)]
    [InlineData("FALSE", true, 0, 0)]
    [InlineData("False", false, 0, 0)]
    [InlineData("(7)", true, -7, -7)]
    [InlineData("99999999999", true, 0, 99999999999)]
    [InlineData(null, false, 0, 0)]
    public void A_text_holder_reads_as_every_type(string? text, bool flag, int whole, double number)
    {
        VariantValue value = new VariantString(text);
        Assert.Equal((flag, whole, number), (value.GetBool(), value.GetInt(), value.GetDouble()));
        Assert.Equal(text, value.ToString());
    }

    [Fact]
    public void Holders_convert_what_is_put_into_them()
    {
        VariantValue flag = new VariantBool(), text = new VariantString(), whole = new VariantInt(5);
        flag.SetString("yes");
        text.SetBool(true);
        whole.SetString("abc");

        Assert.Equal(("1", "1", "0"), (flag.ToString(), text.ToString(), whole.ToString()));
        Assert.Equal(1, new VariantLong(4294967297).GetInt());
        Assert.Equal(-2, new VariantDouble(-2.7).GetInt());
        Assert.Equal("0.1", new VariantFloat(0.1f).ToString());
        Assert.Equal("0.3", new VariantDouble(0.1 + 0.2).ToString());
    }

    [Fact]
    public void A_setting_holds_lists_too()
    {
        ConvertableString numbers = new([1, 2, 3]);
        ConvertableString flags = new([true, false]);

        Assert.Equal("1 2 3", numbers.ToString());
        Assert.Equal([1, 2, 3], numbers.ToListInt());
        Assert.Equal("True False", (string?)flags);
        Assert.Equal([true, false], flags.ToListBool());
        Assert.Equal([1, 0], ConvertableStringHelper.ToListInt("  1   x "));
        Assert.Equal((1.5f, 0f, 0), ((float)new ConvertableString("1.5"), (float)new ConvertableString("1,5"), (int)new ConvertableString("12abc")));
    }

    [Theory]
    [InlineData("TRUE", true)]
    [InlineData("7", true)]
    [InlineData("00", true)]
    [InlineData("+", true)]
    [InlineData("0", false)]
    [InlineData("-", false)]
    [InlineData("no", false)]
    [InlineData("  ", false)]
    public void A_setting_is_on_or_off(string text, bool expected) => Assert.Equal(expected, ConvertableStringHelper.StringToBool(text));

    static readonly DateTime Wednesday = new(2024, 5, 15, 12, 30, 0);

    [Theory]
    [InlineData(DayOfWeek.Monday, SearchDirection.Forward, false, 5)]
    [InlineData(DayOfWeek.Monday, SearchDirection.Backward, false, -2)]
    [InlineData(DayOfWeek.Monday, SearchDirection.Both, false, -2)]
    [InlineData(DayOfWeek.Saturday, SearchDirection.Both, false, 3)]
    [InlineData(DayOfWeek.Sunday, SearchDirection.Both, false, -3)]
    [InlineData(DayOfWeek.Wednesday, SearchDirection.Both, false, 0)]
    [InlineData(DayOfWeek.Wednesday, SearchDirection.Forward, true, 7)]
    [InlineData(DayOfWeek.Wednesday, SearchDirection.Backward, true, -7)]
    public void The_closest_weekday_keeps_the_time_of_day(DayOfWeek day, SearchDirection direction, bool exclude, int days) =>
        Assert.Equal(Wednesday.AddDays(days), Wednesday.ClosestDayOfWeek(day, direction, exclude));

    [Fact]
    public void Weeks_wrap_around_and_months_ignore_days()
    {
        Assert.False(Wednesday.IsDayBetweenInclusive(DayOfWeek.Friday, DayOfWeek.Monday));
        Assert.True(Wednesday.AddDays(3).IsDayBetweenInclusive(DayOfWeek.Friday, DayOfWeek.Monday));
        Assert.True(Wednesday.AddDays(5).IsDayBetweenInclusive(DayOfWeek.Friday, DayOfWeek.Monday));
        Assert.Equal(2, DayOfWeek.Monday.DaysSince(DayOfWeek.Saturday));
        Assert.Equal(14, new DateTime(2023, 1, 2).MonthsBetween(new DateTime(2024, 3, 15)));
        Assert.Equal(1, new DateTime(2024, 2, 1).MonthsBetween(new DateTime(2024, 1, 31)));
    }

    [Fact]
    public void An_xml_document_gives_its_elements_attributes_and_keys()
    {
        var config = new XMLDoc("""
            <?xml version="1.0"?>
            <config Version="2"><!-- a > b -->
              <item key="Speed" val="3"/>
              <Text a = 1 b c="&quot;x&quot; > y"> hello </Text>
            </config>
            """, buildKeyValues: true);

        Assert.Equal(2, config.GetAttribDef("version", 0));
        Assert.Equal(3.0, config.GetValByKey("SPEED", 1.0));
        Assert.Equal(7, config.GetValByKey("none", 7));
        var text = config.FindChild("text")!;
        Assert.Same(text, config.Childs[0].NextSibling());
        Assert.Null(text.NextSibling());
        Assert.Equal(("hello", "1", "", "\"x\" > y"), (text.NodeValue, text.GetAttribute("A"), text.GetAttribute("b"), text.GetAttribute("c")));
    }

    [Fact]
    public void A_broken_xml_document_is_read_as_far_as_it_goes()
    {
        Assert.False(new XMLDoc("<a x=\"1></a>", false).HasAttribute("x"));
        Assert.Single(Texts, line => line.Contains("XML> Value not closed"));
        Assert.Equal(2, new XMLDoc("<a/></b><c>", false).Childs.Count);
        Assert.Empty(new XMLDoc("no element <", false).Childs);
        Assert.Throws<FormatException>(() => new XMLDoc("<a x=1 X=2/>", false));
        Assert.Throws<FormatException>(() => new XMLDoc(new string('<', 1) + string.Concat(System.Linq.Enumerable.Repeat("a><", 5000)), false));
    }
}
