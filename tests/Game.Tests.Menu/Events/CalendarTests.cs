using Game.Config;
using Game.Events;

namespace Game.Tests.Events;

public sealed class CalendarTests : GameTest
{
    static readonly DateTime _origin = new(2023, 6, 1);   // a Thursday

    static CalendarEventConfig Event(DayOfWeek first, DayOfWeek last, CalendarPeriod period = CalendarPeriod.Custom, params int[] weeks) =>
        new(new CalendarConfigPacket { id = "Fair", schedule = new() { startDayOfWeek = first, endDayOfWeek = last, period = period, weeks = weeks } });

    [Theory]
    [InlineData("2023-06-05", true)]
    [InlineData("2023-06-11", true)]
    [InlineData("2023-06-12", false)]
    [InlineData("2023-06-19", true)]
    [InlineData("2023-06-26", false)]
    [InlineData("2023-07-03", true)]    // the cycle of four weeks begins anew
    public void An_event_comes_in_its_weeks(string date, bool isActive) =>
        Assert.Equal(isActive, Event(DayOfWeek.Monday, DayOfWeek.Sunday, weeks: [1, 3]).IsActiveOn(DateTime.Parse(date), _origin));

    [Fact]
    public void An_event_may_last_over_the_end_of_the_week()
    {
        var weekend = Event(DayOfWeek.Friday, DayOfWeek.Monday);
        Assert.Equal(4, weekend.Duration.TotalDays);
        Assert.Equal("Mon Fri Sat Sun", string.Join(" ", Days(weekend)));
        Assert.Equal(7, Days(Event(DayOfWeek.Friday, DayOfWeek.Friday, CalendarPeriod.Month)).Count);
    }

    static List<string> Days(CalendarEventConfig fair)
    {
        var days = new List<string>();
        for (var day = new DateTime(2023, 6, 5); day < new DateTime(2023, 6, 12); day = day.AddDays(1))
            if (fair.IsActiveOn(day, _origin))
                days.Add(day.ToString("ddd", System.Globalization.CultureInfo.InvariantCulture));
        return days;
    }

    [Fact]
    public void Of_two_entries_with_one_name_the_first_counts_and_what_has_none_is_open()
    {
        var calendar = new CalendarEventsConfig();
        calendar.ApplyGameConfig(new() { CalendarConfigPacket = [new() { id = "Fair", startingLevelId = new(1, 9) }, new() { id = "Fair", startingLevelId = new(3, 1) }] });
        calendar.ApplyGameConfig(new());   // says nothing about it
        Assert.Equal((false, true, true), (calendar.IsUnlocked("Fair", new(1, 8)), calendar.IsUnlocked("Fair", new(1, 9)), calendar.IsUnlocked("Moon", new(1, 1))));
        Assert.Contains("doublicated id Fair", Assert.Single(Errors));
    }
}
