using Game.Config;
using Game.Models;

namespace Game.Events;

/// <summary>From which level on there is a feature, and on which days.</summary>
public sealed class CalendarEventConfig
{
    public const int DaysInWeek = 7;
    public const int WeeksInCycle = 4;
    public const int DaysInCycle = DaysInWeek * WeeksInCycle;

    public CalendarEventConfig() { }

    public CalendarEventConfig(CalendarConfigPacket packet)
    {
        (Event, UnlockedAt) = (packet.id ?? "", packet.startingLevelId);
        if (packet.schedule is not { } schedule)
            return;
        (Period, StartDayOfWeek, EndDayOfWeek, Weeks) = (schedule.period, schedule.startDayOfWeek, schedule.endDayOfWeek, schedule.weeks ?? []);
    }

    public LevelId UnlockedAt { get; }

    public string Event { get; } = "";

    public CalendarPeriod Period { get; }

    public DayOfWeek StartDayOfWeek { get; } = DayOfWeek.Monday;

    /// <summary>Included.</summary>
    public DayOfWeek EndDayOfWeek { get; } = DayOfWeek.Sunday;

    /// <summary>Of a cycle of four, counted from 1.</summary>
    public IReadOnlyList<int> Weeks { get; } = [];

    /// <summary>One to seven whole days.</summary>
    public TimeSpan Duration => TimeSpan.FromDays(DaysFromStart(EndDayOfWeek) + 1);

    /// <param name="origin">The weeks are counted from the first day of the event on or after this date.</param>
    public bool IsActiveOn(DateTime date, DateTime origin)
    {
        if (Period != CalendarPeriod.Custom)
            return true;
        if (Weeks.Count > 0)
        {
            var anchor = WeekCycleMath.GetAnchor(origin, StartDayOfWeek);
            var week = (int)(date - anchor).TotalDays % DaysInCycle / DaysInWeek + 1;
            var isListed = false;
            foreach (var listed in Weeks)
                isListed |= listed == week;
            if (!isListed)
                return false;
        }
        return DaysFromStart(date.DayOfWeek) <= DaysFromStart(EndDayOfWeek);
    }

    int DaysFromStart(DayOfWeek day) => (day - StartDayOfWeek + DaysInWeek) % DaysInWeek;
}
