using static Game.Config.CalendarEventConfig;

namespace Game.Config;

/// <summary>Counts weeks from an anchor, a day on which the event begins.</summary>
public static class WeekCycleMath
{
    /// <summary>The first day on or after a date that falls on this day of the week.</summary>
    public static DateTime GetAnchor(DateTime origin, DayOfWeek day) => origin.AddDays((day - origin.DayOfWeek + DaysInWeek) % DaysInWeek);

    /// <summary>The run that has begun last, when there is one in some weeks of a cycle.</summary>
    /// <param name="weeks">Counted from 1, at least one.</param>
    /// <returns>The weeks between the anchor and the start.</returns>
    public static (int Number, DateTime Start) GetCycleWeek(DateTime anchor, DateTime now, IReadOnlyList<int> weeks)
    {
        var (cycle, day) = Math.DivRem((now - anchor).Days, DaysInCycle);
        var start = StartOf(weeks[^1], cycle - 1);
        foreach (var week in weeks)
            if (week - 1 <= day / DaysInWeek)
                start = StartOf(week, cycle);
        return ((start - anchor).Days / DaysInWeek, start);

        DateTime StartOf(int week, int inCycle) => anchor.AddDays(DaysInCycle * inCycle + DaysInWeek * (week - 1));
    }

    /// <summary>The run that has begun last. The first one is number 1.</summary>
    public static (int Number, DateTime Start) GetParityWeek(DateTime anchor, DateTime now, WeekParity parity)
    {
        var week = (int)MathF.Floor((float)(now - anchor).TotalDays) / DaysInWeek;
        if (parity == WeekParity.All)
            return (week + 1, anchor.AddDays(DaysInWeek * week));
        var isOdd = week % 2 != 0;
        var start = isOdd == (parity == WeekParity.Odds) ? week : week - 1;
        return (week / 2 + 1, anchor.AddDays(DaysInWeek * start));
    }
}
