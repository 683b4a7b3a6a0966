/*
 * Pins the exact texts TimeFormat gives for durations, clocks and amounts, including where it
 * cuts, caps or refuses a value.
 */
using SVCore;

namespace Framework.Tests.Localization;

public sealed class TimeFormatTests : FrameworkTest
{
    /// <summary>
    /// 93784 seconds are 1 day, 2 hours, 3 minutes and 4 seconds; three parts drop the 4 seconds.
    /// What is dropped is not rounded in: 125 seconds in one part are "02m".
    /// </summary>
    [Theory]
    [InlineData(93784, 3, "1d 2h 03m")]
    [InlineData(3605, 3, "1h 00m 05s")]
    [InlineData(125, 2, "02m 05s")]
    [InlineData(125, 1, "02m")]
    [InlineData(42, 1, "42s")]
    [InlineData(0, 3, "")]
    public void A_length_of_time_shows_its_largest_units(long seconds, int parts, string text) => Assert.Equal(text, TimeFormat.FormatCompact(seconds, "dhms", parts));

    [Fact]
    public void Clocks_have_two_digits_and_stop_at_their_ends()
    {
        // The fraction of 65.9 is cut off, 7199 seconds would be 119:59 and stop at 99:59, a
        // negative time counts as zero and null shows dashes.
        Assert.Equal("01:05 99:59 00:00 --:--", $"{TimeFormat.FormatMinutesSeconds(65.9f)} {TimeFormat.FormatMinutesSeconds(7199L)} {TimeFormat.FormatMinutesSeconds(-5f)} {TimeFormat.FormatMinutesSeconds(null)}");
        Assert.Equal("02:15 02:15:07", $"{TimeFormat.FormatHoursMinutesClock(8107)} {TimeFormat.FormatHoursMinutesSeconds(8107)}");
        // Hundredths are cut, not rounded: 7.456 gives 07.45.
        Assert.Equal("07.45 --.--", $"{TimeFormat.FormatSecondsHundredths(7.456f)} {TimeFormat.FormatSecondsHundredths(null)}");
        // The hours appear just when there are some.
        Assert.Equal("00:59.500 01:02:03.250", $"{TimeFormat.FormatHoursMinutesSecondsMillis(59.5f)} {TimeFormat.FormatHoursMinutesSecondsMillis(3723.25f)}");
        Assert.Equal("01:02.500", TimeFormat.FormatMinutesSecondsMillis(62.5f));
        Assert.True(TimeFormat.TryParseMinutesSecondsMillis("after 01:02.500", out var seconds) && seconds == 62.5f);
        // The parser finds a time inside other text but insists on two digits for the minutes.
        Assert.False(TimeFormat.TryParseMinutesSecondsMillis("1:02.500", out _));
    }

    /// <summary>
    /// 3.004 has no fraction left at two decimals, so none is shown.
    /// </summary>
    [Theory]
    [InlineData(12.5, "12.50")]
    [InlineData(1234, "1 234")]
    [InlineData(3.004, "3")]
    public void Amounts_are_grouped_and_have_a_fraction_only_when_there_is_one(double value, string text) => Assert.Equal(text, TimeFormat.FormatDecimal((decimal)value));
}
