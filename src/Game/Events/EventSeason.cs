using Game.Config;
using Varnholt.Tools;
using static Game.Config.CalendarEventConfig;

namespace Game.Events;

/// <summary>
/// Finds the run of an event that the calendar gives for now, or the run of a known number. Everything is reckoned by the
/// clock that is passed in, whose days begin at its midnight. A second after the next midnight the run is to be found anew.
/// </summary>
public static class EventSeason
{
    /// <summary>The highest number that a run can have. Only a damaged record names a higher one.</summary>
    public const int LastNumber = 9999;

    static readonly TimeSpan _afterMidnight = TimeSpan.FromSeconds(1);

    /// <param name="number">-1 to find the run that covers now: the empty season when there is none.</param>
    public static EventSeason<T> FromCalendar<T>(
        T config, Func<DateTime> clock, DateTime origin, CalendarEventConfig entry, int number = -1) => entry.Period switch
    {
        CalendarPeriod.Month => Monthly(config, clock, origin, number),
        CalendarPeriod.Custom when number >= 0 || entry.IsActiveOn(clock(), origin) =>
            Weekly(config, clock, origin, entry.StartDayOfWeek, entry.EndDayOfWeek, entry.Weeks, number),
        _ => Empty(config, clock, origin),
    };

    /// <summary>A run in some weeks of a cycle of four. Its number is that of its week; the week of the first run is number 0.</summary>
    /// <param name="weeks">The weeks of the cycle that have a run, counted from 1. Without any there is no run.</param>
    public static EventSeason<T> Weekly<T>(
        T config, Func<DateTime> clock, DateTime origin, DayOfWeek startDay, DayOfWeek endDay, IReadOnlyList<int> weeks, int number = -1)
    {
        if (weeks.Count == 0)
            return Empty(config, clock, origin);
        var now = clock();
        var anchor = WeekCycleMath.GetAnchor(origin, startDay);
        var start = anchor.AddDays(DaysInWeek * number);
        if (number < 0)
            (number, start) = WeekCycleMath.GetCycleWeek(anchor, now, weeks);
        return new(config, clock, anchor, number, start, DaysOfRun(startDay, endDay), RefreshAfter(now));
    }

    /// <summary>A run every week, or every other one. The first one is number 1.</summary>
    public static EventSeason<T> ParityWeekly<T>(
        T config, Func<DateTime> clock, DateTime origin, DayOfWeek startDay, DayOfWeek endDay, WeekParity parity, int number = -1)
    {
        var now = clock();
        var anchor = WeekCycleMath.GetAnchor(origin, startDay);
        var start = anchor.AddDays(DaysInWeek * parity switch
        {
            WeekParity.All => number - 1,
            WeekParity.Odds => 2 * number - 1,
            _ => 2 * number - 2,
        });
        if (number < 0)
        {
            (_, start) = WeekCycleMath.GetParityWeek(anchor, now, parity);
            var week = (start - anchor).Days / DaysInWeek;
            number = (parity == WeekParity.All ? week : week / 2) + 1;   // by which the same run is found again
        }
        return new(config, clock, anchor, number, start, DaysOfRun(startDay, endDay), RefreshAfter(now));
    }

    /// <summary>A run that lasts a calendar month. The month of the origin is number 1.</summary>
    public static EventSeason<T> Monthly<T>(T config, Func<DateTime> clock, DateTime origin, int number = -1)
    {
        var now = clock();
        var first = FirstOfMonth(origin);
        if (number < 0)
            number = Math.Abs((now.Year - first.Year) * 12 + now.Month - first.Month) + 1;
        var start = first.AddMonths(number - 1);
        return new(config, clock, first, number, start, DateTime.DaysInMonth(start.Year, start.Month), RefreshAfter(now));
    }

    /// <summary>The empty season, for times without a run.</summary>
    /// <param name="span">How long the owner can wait before he looks again; a day unless it is given.</param>
    public static EventSeason<T> Empty<T>(T config, Func<DateTime> clock, DateTime origin, TimeSpan? span = null) =>
        new(config, clock, origin, -1, origin, 1, clock().Date + (span ?? TimeSpan.FromDays(1)) + _afterMidnight);

    /// <summary>No season before the next such day of the week, which may be today.</summary>
    public static EventSeason<T> EmptyUntilWeekday<T>(T config, Func<DateTime> clock, DateTime origin, DayOfWeek day)
    {
        var today = clock().Date;
        return Empty(config, clock, origin, WeekCycleMath.GetAnchor(today, day) - today);
    }

    public static DateTime FirstOfMonth(DateTime date) => new(date.Year, date.Month, 1);

    static int DaysOfRun(DayOfWeek first, DayOfWeek last) => last.DaysSince(first) + 1;   // both days count

    static DateTime RefreshAfter(DateTime now) => now.Date.AddDays(1) + _afterMidnight;
}

/// <summary>
/// One run of an event. It is never advanced: its owner finds a new one at <see cref="NextRefresh"/> at the latest. A run
/// that was found on another day differs from the former one, even when it is the same run.
/// </summary>
/// <typeparam name="T">What describes the event. Without a description there is no season.</typeparam>
public readonly struct EventSeason<T>(
    T config, Func<DateTime> clock, DateTime origin, int seasonNumber, DateTime start, int durationDays, DateTime nextRefresh)
    : IEquatable<EventSeason<T>>
{
    public T Config { get; } = config;

    /// <summary>The day from which the runs are counted.</summary>
    public DateTime Origin { get; } = origin;

    /// <summary>The number of the run; -1 for the empty season.</summary>
    public int SeasonNumber { get; } = seasonNumber;

    public int DurationDays { get; } = durationDays;

    public DateTime Start { get; } = start;

    /// <summary>The last moment of the season.</summary>
    public DateTime End => SeasonNumber < 0 ? Start : Start.AddDays(DurationDays);

    public DateTime NextRefresh { get; } = nextRefresh;

    public Func<DateTime> Clock { get; } = clock;

    public bool IsEmpty => SeasonNumber < 0 || EqualityComparer<T>.Default.Equals(Config, default);

    /// <summary>True until the season has ended, also before it has begun.</summary>
    public bool IsActive => !IsEmpty && Clock() <= End;

    public bool HasEnded => !IsEmpty && Clock() > End;

    /// <summary>Whole days until the end: 0 on the last day, below 0 after the end.</summary>
    public int DaysLeft => (int)Math.Floor((End - Clock()).TotalDays);

    /// <summary>Seconds until the end, below 0 after it.</summary>
    public int SecondsLeft => (int)Math.Round((End - Clock()).TotalSeconds);

    public int DaysPassed => (int)Math.Floor((Clock() - Start).TotalDays);

    /// <summary>The time from the start until now, or until the end.</summary>
    public TimeSpan Elapsed
    {
        get
        {
            var now = Clock();
            return (now < End ? now : End) - Start;
        }
    }

    public bool Equals(EventSeason<T> other) =>
        EqualityComparer<T>.Default.Equals(Config, other.Config) && Origin == other.Origin && SeasonNumber == other.SeasonNumber
        && DurationDays == other.DurationDays && Start == other.Start && NextRefresh == other.NextRefresh;

    public override bool Equals(object? other) => other is EventSeason<T> season && Equals(season);

    public override int GetHashCode() => HashCode.Combine(Config, Origin, SeasonNumber, DurationDays, Start, NextRefresh);

    public static bool operator ==(EventSeason<T> left, EventSeason<T> right) => left.Equals(right);

    public static bool operator !=(EventSeason<T> left, EventSeason<T> right) => !left.Equals(right);
}
