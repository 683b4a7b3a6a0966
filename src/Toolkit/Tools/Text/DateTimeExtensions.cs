namespace Varnholt.Tools;

/// <summary>Reckons with weekdays and months, by which events find their place in the weeks.</summary>
public static class DateTimeExtensions
{
    public enum SearchDirection
    {
        Forward = 0,
        Backward = 1,
        Both = 2,
    }

    /// <summary>The number of calendar months between two dates in any order; days do not count.</summary>
    public static int MonthsBetween(this DateTime date, DateTime other) =>
        Math.Abs((date.Year - other.Year) * 12 + date.Month - other.Month);

    /// <summary>Whether the date falls into a range of weekdays, which may run over the end of the week.</summary>
    public static bool IsDayBetweenInclusive(this DateTime date, DayOfWeek start, DayOfWeek end) =>
        date.DayOfWeek.DaysSince(start) <= end.DaysSince(start);

    /// <summary>The next, previous or nearest date with that weekday, at the same time of day.</summary>
    public static DateTime ClosestDayOfWeek(
        this DateTime date, DayOfWeek weekday, SearchDirection direction, bool excludeInitialDay = false)
    {
        int forward = weekday.DaysSince(date.DayOfWeek);
        if (forward == 0)
        {
            if (!excludeInitialDay)
                return date;
            return date.AddDays(direction == SearchDirection.Backward ? -7 : 7);
        }
        return direction switch
        {
            SearchDirection.Forward => date.AddDays(forward),
            SearchDirection.Backward => date.AddDays(forward - 7),
            _ => date.AddDays(forward <= 3 ? forward : forward - 7),
        };
    }

    /// <summary>The number of days from one weekday to the next occurrence of another, 0 to 6.</summary>
    public static int DaysSince(this DayOfWeek end, DayOfWeek start) => (end - start + 7) % 7;
}
