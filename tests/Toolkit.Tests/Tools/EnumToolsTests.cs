/*
 * Covers enum helpers for listing, stepping, converting, parsing and testing flags. Three sample
 * enums bring out the edge cases: Mood has negative members, Letters has single bits, and Small is
 * stored in a byte. Much rests on the order of EnumTools.Values, which compares members as
 * unsigned numbers and so puts negative ones last; Next and Prev follow that order too.
 */
using System.Linq;
using Varnholt.Tools.EnumExtensions;

namespace Toolkit.Tests.Tools;

public class EnumToolsTests
{
    enum Mood
    {
        Pink = -2,
        Blue = -1,
        Green = 0,
        Yellow = 1,
        Red = 2,
    }

    enum Letters
    {
        None = 0,
        A = 1,
        B = 2,
        C = 4,
    }

    enum Small : byte
    {
        Off = 0,
        On = 1,
        Top = 128,
    }

    [Fact]
    public void Values_are_listed_in_the_order_of_their_bits_and_of_their_numbers()
    {
        // Read as unsigned 32-bit numbers, -2 is 4294967294 and -1 is 4294967295, so Pink and Blue
        // come after Red.
        Assert.Equal([Mood.Green, Mood.Yellow, Mood.Red, Mood.Pink, Mood.Blue], EnumTools<Mood>.Values);
        Assert.Equal([Mood.Pink, Mood.Blue, Mood.Green, Mood.Yellow, Mood.Red], EnumTools<Mood>.SortedValues);
        // The long form is widened without a sign, so the "minimum" Pink is larger here than the
        // maximum 2. Compare the int forms where numeric order matters.
        Assert.Equal((4294967294, 2), (EnumTools<Mood>.MinValueAsLong, EnumTools<Mood>.MaxValueAsLong));
        Assert.Equal((-2, 2), (EnumTools<Mood>.MinValueAsInt, EnumTools<Mood>.MaxValueAsInt));
        Assert.Equal([0, 1, 2, 4294967294, 4294967295], EnumTools<Mood>.GetLongEnumerable());
        Assert.Equal([0, 1, 2, -2, -1], EnumTools<Mood>.GetIntEnumerable());
        // The length is the highest value plus one, 2 + 1 = 3, so negative members have no slot.
        Assert.Equal(3, EnumTools<Mood>.GetArrayContainer<string>().Length);
    }

    [Fact]
    public void Stepping_wraps_around_and_starts_over_from_an_undeclared_value()
    {
        Assert.Equal(Mood.Pink, Mood.Red.Next());
        Assert.Equal(Mood.Green, Mood.Blue.Next());
        Assert.Equal(Mood.Blue, Mood.Green.Prev());
        // 7 is not declared, so Next gives the first of Values and Prev gives the last.
        Assert.Equal(Mood.Green, ((Mood)7).Next());
        Assert.Equal(Mood.Blue, ((Mood)7).Prev());
    }

    [Fact]
    public void Numbers_become_values_bit_by_bit_whatever_their_width()
    {
        Assert.Equal(Mood.Pink, EnumTools<Mood>.From(4294967294));
        Assert.Equal(Mood.Pink, EnumTools<Mood>.From(-2L));
        // Only the low byte fits: 257 is 256 + 1, which leaves 1, On.
        Assert.Equal(Small.On, EnumTools<Small>.From(257));
        Assert.Equal(128, Small.Top.ToInt());
        // Clamping uses the numeric range -2 to 2, so an undeclared 9 becomes 2.
        Assert.Equal(2, ((Mood)9).ClampToInt());
        Assert.Equal(-2, ((Mood)(-9)).ClampToInt());
    }

    [Theory]
    [InlineData("yellow", Mood.Yellow)]
    [InlineData(" 2 ", Mood.Red)]
    [InlineData("purple", Mood.Green)]
    [InlineData("", Mood.Green)]
    [InlineData(null, Mood.Green)]
    public void Names_are_read_in_any_case_and_nonsense_is_zero(string? text, object expected) =>
        Assert.Equal(expected, EnumTools<Mood>.From(text));

    /// <summary>
    /// &amp; binds tighter than + and |, and ~ tighter still. "A+B&amp;C" is 1 | (2 &amp; 4) = 1,
    /// while the brackets in "(A+B)&amp;C" give 3 &amp; 4 = 0. Unknown names and empty brackets
    /// count as 0, and unclosed brackets give 0 instead of an exception.
    /// </summary>
    [Theory]
    [InlineData("A|B", 3)]
    [InlineData(" a , b ", 3)]
    [InlineData("A+B&C", 1)]
    [InlineData("(A+B)&C", 0)]
    [InlineData("~A&B", 2)]
    [InlineData("~(A|B)", -4)]
    [InlineData("()", 0)]
    [InlineData("~()", -1)]
    [InlineData("A|D", 1)]
    [InlineData("", 0)]
    [InlineData("((A", 0)]
    public void Expressions_unite_intersect_and_invert_names(string text, int expected)
    {
        Assert.Equal(expected, (int)EnumTools<Letters>.ParseIntEnumExpression(text));
        Assert.Equal(~expected, (int)EnumTools<Letters>.ParseIntInversedEnumExpression(text));
    }

    [Fact]
    public void Flags_are_tested_and_set()
    {
        const Letters ab = Letters.A | Letters.B;

        // Every bit of None is trivially contained, but no bit of it is shared, so the two tests
        // disagree about zero.
        Assert.True(ab.HasFlagNoAlloc(Letters.None));
        Assert.False(ab.HasAnyFlagNoAlloc(Letters.None));
        Assert.False(ab.HasFlagNoAlloc(Letters.A | Letters.C));
        Assert.True(ab.HasAnyFlagNoAlloc(Letters.A | Letters.C));
        Assert.Equal(Letters.A, ab.Set(Letters.B, false));
        // SetIf with false leaves the value alone, whereas Set with false clears the bit.
        Assert.Equal(ab, ab.SetIf(Letters.B, false));
        Assert.Equal(ab, Letters.A.SetIf(Letters.B, true));
    }

    [Fact]
    public void A_value_without_a_name_is_described_by_its_number()
    {
        Assert.Null(EnumTools<Mood>.GetName((Mood)7));
        Assert.Equal("7", EnumTools<Mood>.GetDescription((Mood)7));
        Assert.Equal("Red", EnumTools<Mood>.GetDescription(Mood.Red));
        Assert.Equal("Green", EnumTools<Mood>.GetNames().First());
    }
}
