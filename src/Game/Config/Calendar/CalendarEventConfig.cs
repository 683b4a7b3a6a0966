using System.Linq;
using Game.Models;

namespace Game.Config;

/// <summary>The level that opens a feature, and the days on which it is there.</summary>
public sealed class CalendarEventConfig
{
    public const int DaysInWeek = 7;
    public const int WeeksInCycle = 4;
    public const int DaysInCycle = DaysInWeek * WeeksInCycle;

    public CalendarEventConfig() { }

    public CalendarEventConfig(CalendarConfigPacket packet)
    {
        Event = packet.id ?? "";
        UnlockedAt = packet.startingLevelId;
        if (packet.schedule is not { } schedule)
            return;
        Period = schedule.period;
        StartDayOfWeek = schedule.startDayOfWeek;
        EndDayOfWeek = schedule.endDayOfWeek;
        Weeks = schedule.weeks ?? [];
    }

    public LevelId UnlockedAt { get; }

    public string Event { get; } = "";

    public CalendarPeriod Period { get; }

    public DayOfWeek StartDayOfWeek { get; } = DayOfWeek.Monday;

    /// <summary>The last day of a run.</summary>
    public DayOfWeek EndDayOfWeek { get; } = DayOfWeek.Sunday;

    /// <summary>The weeks in which there is a run, out of a cycle of four and counted from 1.</summary>
    public IReadOnlyList<int> Weeks { get; } = [];

    /// <summary>How long a run lasts: one to seven whole days.</summary>
    public TimeSpan Duration => TimeSpan.FromDays(DaysFromStart(EndDayOfWeek) + 1);

    /// <param name="origin">The weeks are counted from the first day of the event on or after this date.</param>
    public bool IsActiveOn(DateTime date, DateTime origin)
    {
        if (Period != CalendarPeriod.Custom)
            return true;
        if (Weeks.Count > 0 && !Weeks.Contains(WeekOf(date, origin)))
            return false;
        return DaysFromStart(date.DayOfWeek) <= DaysFromStart(EndDayOfWeek);
    }

    /// <summary>The week of the cycle in which a date lies, counted from 1.</summary>
    int WeekOf(DateTime date, DateTime origin)
    {
        var anchor = WeekCycleMath.GetAnchor(origin, StartDayOfWeek);
        return (int)(date - anchor).TotalDays % DaysInCycle / DaysInWeek + 1;
    }

    int DaysFromStart(DayOfWeek day) => (day - StartDayOfWeek + DaysInWeek) % DaysInWeek;
}
