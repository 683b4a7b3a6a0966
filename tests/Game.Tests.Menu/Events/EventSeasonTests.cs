using Game.Config;
using Game.Events;

namespace Game.Tests.Events;

public sealed class EventSeasonTests : GameTest
{
    static readonly DateTime _origin = new(2023, 6, 1);   // a Thursday
    DateTime _now;

    EventSeason<string> Find(string now, CalendarEventConfig entry, int number = -1)
    {
        _now = DateTime.Parse(now);
        return EventSeason.FromCalendar("owner", () => _now, _origin, entry, number);
    }

    static CalendarEventConfig Weekly(DayOfWeek first, DayOfWeek last, params int[] weeks) =>
        new(new CalendarConfigPacket { id = "Fair", schedule = new() { startDayOfWeek = first, endDayOfWeek = last, weeks = weeks } });

    static readonly CalendarEventConfig _monthly = new(new CalendarConfigPacket { id = "Fair", schedule = new() { period = CalendarPeriod.Month } });

    [Theory]
    [InlineData("2023-06-05", 0, "2023-06-05")]
    [InlineData("2023-06-25 23:59", 2, "2023-06-19")]
    [InlineData("2023-10-24", 20, "2023-10-23")]    // the sixth cycle begins
    [InlineData("2023-11-07", 22, "2023-11-06")]
    public void A_weekly_run_is_counted_in_weeks_and_found_again_by_its_number(string now, int number, string start)
    {
        var entry = Weekly(DayOfWeek.Monday, DayOfWeek.Sunday, 1, 3);
        var season = Find(now, entry);
        Assert.Equal((number, DateTime.Parse(start), 7, DateTime.Parse(now).Date.AddDays(1).AddSeconds(1)), (season.SeasonNumber, season.Start, season.DurationDays, season.NextRefresh));
        Assert.Equal(season.Start.AddDays(7), season.End);
        Assert.Equal(season, Find(now, entry, number));
        Assert.Equal(season.GetHashCode(), Find(now, entry, number).GetHashCode());
        Assert.NotEqual(season, Find("2030-01-01", entry, number));   // the same run, found on another day
    }

    [Fact]
    public void A_run_lasts_until_its_very_end_and_not_a_tick_longer()
    {
        var season = Find("2023-06-09", Weekly(DayOfWeek.Friday, DayOfWeek.Monday, 1, 2, 3, 4));
        Assert.Equal(new DateTime(2023, 6, 13), season.End);
        _now = season.End;
        Assert.Equal((true, false, 0, 0), (season.IsActive, season.HasEnded, season.DaysLeft, season.SecondsLeft));
        _now += TimeSpan.FromTicks(1);
        Assert.Equal((false, true, -1, season.End - season.Start), (season.IsActive, season.HasEnded, season.DaysLeft, season.Elapsed));
        _now = season.End - TimeSpan.FromSeconds(2.5);
        Assert.Equal((2, 3), (season.SecondsLeft, season.DaysPassed));
    }

    [Fact]
    public void Between_its_weeks_an_event_has_no_season_but_an_old_one_is_still_found()
    {
        var entry = Weekly(DayOfWeek.Monday, DayOfWeek.Sunday, 1);
        var none = Find("2023-06-15 12:00", entry);
        Assert.Equal((true, false, false, new DateTime(2023, 6, 16, 0, 0, 1)), (none.IsEmpty, none.IsActive, none.HasEnded, none.NextRefresh));
        Assert.True(Find("2023-06-15", entry, 0).HasEnded);
        Assert.True(Find("2023-06-15", Weekly(DayOfWeek.Monday, DayOfWeek.Sunday), 0).IsEmpty);   // in no week at all
        Assert.True(EventSeason.Monthly<string?>(null, () => _now, _origin).IsEmpty);             // nobody's
        Assert.True(default(EventSeason<string>).IsEmpty);
        Assert.Equal(new DateTime(2023, 6, 18, 0, 0, 1), EventSeason.EmptyUntilWeekday("owner", () => _now, _origin, DayOfWeek.Sunday).NextRefresh);
    }

    [Fact]
    public void A_monthly_run_is_the_calendar_month()
    {
        var season = Find("2024-02-10", _monthly);
        Assert.Equal((9, new DateTime(2024, 2, 1), 29, new DateTime(2024, 3, 1)), (season.SeasonNumber, season.Start, season.DurationDays, season.End));
        Assert.Equal(season, Find("2024-02-10", _monthly, 9));
    }

    [Theory]
    [InlineData(WeekParity.All, 4, 5, 4)]
    [InlineData(WeekParity.Evens, 4, 3, 4)]
    [InlineData(WeekParity.Evens, 5, 3, 4)]
    [InlineData(WeekParity.Odds, 5, 3, 5)]
    [InlineData(WeekParity.Odds, 6, 3, 5)]
    public void An_event_may_take_every_other_week(WeekParity parity, int weeksPassed, int number, int startWeek)
    {
        var anchor = new DateTime(2023, 6, 5);
        _now = anchor.AddDays(7 * weeksPassed + 2);
        var season = EventSeason.ParityWeekly("owner", () => _now, _origin, DayOfWeek.Monday, DayOfWeek.Friday, parity);
        Assert.Equal((number, anchor.AddDays(7 * startWeek), 5), (season.SeasonNumber, season.Start, season.DurationDays));
        Assert.Equal(season, EventSeason.ParityWeekly("owner", () => _now, _origin, DayOfWeek.Monday, DayOfWeek.Friday, parity, number));
    }
}
