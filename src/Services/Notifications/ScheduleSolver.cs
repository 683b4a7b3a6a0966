using Varnholt.Tools.Collections;

namespace Services.Notifications;

/// <summary>
/// Finds a moment for every requested notice: day by day, the most important one first, in a slot that it asks for, and never too many or
/// too close to each other. A request that finds no moment on its day waits for the next one, until it would be too late.
/// </summary>
/// <remarks>The quiet between two notices ends with the day: the last one of an evening does not hold back the first one of a
/// morning.</remarks>
public sealed class ScheduleSolver(ScheduleSettings settings)
{
    public const int MaxDaysPlanned = 100;

    readonly CompositePeriod _availableDayTime = new(16), _tempPeriod = new(16);
    readonly Period _dayPeriod = new(settings.From, settings.To);

    /// <param name="now">The player's local time.</param>
    /// <param name="slots">The slots of a day, from the earliest to the latest.</param>
    /// <param name="notifications">This gets the plan, day by day; within a day the most important notice is the first.</param>
    public void SolveNonAlloc(DateTime now, IReadOnlyList<NotificationRequest> requests, IReadOnlyList<TimeSlot> slots,
        List<ScheduledNotification> notifications)
    {
        notifications.Clear();
        using var waiting = PooledList<NotificationRequest>.Rent(32);
        SortRequestsByPriorityAndTime(requests, waiting);
        var frame = new Period(now.TimeOfDay + settings.PeriodAfterAppClose, TimeSpan.MaxValue).Intersect(_dayPeriod);
        var day = now.Date;
        for (var i = 0; i < MaxDaysPlanned && waiting.Count > 0; i++)
        {
            SolveDayNonAlloc(day, frame, slots, waiting, notifications);
            day = day.AddDays(1);
            frame = _dayPeriod;
        }
    }

    static void SortRequestsByPriorityAndTime(IReadOnlyList<NotificationRequest> requests, PooledList<NotificationRequest> prioritized)
    {
        for (var i = 0; i < requests.Count; i++)
        {
            var request = requests[i];
            var place = 0;
            while (place < prioritized.Count && !ComesBefore(request, prioritized[place]))
                place++;
            prioritized.Insert(place, request);
        }

        static bool ComesBefore(in NotificationRequest a, in NotificationRequest b) =>
            a.Priority > b.Priority || (a.Priority == b.Priority && a.SendAfter < b.SendAfter);
    }

    void SolveDayNonAlloc(DateTime date, Period frame, IReadOnlyList<TimeSlot> slots, PooledList<NotificationRequest> waiting,
        List<ScheduledNotification> notifications)
    {
        _availableDayTime.Clear();
        _availableDayTime.Merge(frame);
        var i = 0;
        var placed = 0;
        while (i < waiting.Count && placed < settings.DailyLimit)
        {
            var request = waiting[i];
            if (request.SendAfter.Date > date)
            {
                i++;
                continue;
            }
            var window = new Period(request.SendAfter - date, request.SendBefore - date);
            var hasMatch = FindAvailablePeriod(request, window, slots);
            if (!_tempPeriod.IsEmpty)
            {
                var time = _tempPeriod.Contains(window.From) ? window.From : _tempPeriod.GetRandomTime();
                var quiet = settings.PeriodBetweenNotifications;
                _availableDayTime.Subtract(new Period(time - quiet, time + quiet));
                notifications.Add(new(request.Type, date + time, request.Title, request.Text));
                waiting.RemoveAt(i);
                placed++;
            }
            else if (request.SendBefore.Date <= date)
                waiting.RemoveAt(i);   // the last day of the request is over
            else
            {
                if (hasMatch && request.HasSlotsSpecified)
                    waiting[i] = request.WithSlotMaskAny();
                i++;
            }
        }
    }

    /// <summary>
    /// Puts the free times for a request into <see cref="_tempPeriod"/>. When the slot that it asks for is full, the slots after it are
    /// tried.
    /// </summary>
    /// <returns>Whether this day has a time for the request, be it free or not.</returns>
    bool FindAvailablePeriod(in NotificationRequest request, Period window, IReadOnlyList<TimeSlot> slots)
    {
        _tempPeriod.Clear();
        if (!request.HasSlotsSpecified)
        {
            _tempPeriod.Merge(window);
            _tempPeriod.Intersect(_availableDayTime);
            return window.IsIntersects(_dayPeriod);
        }
        var hasMatch = false;
        for (var i = 0; i < slots.Count; i++)
        {
            if (!hasMatch && !IsSlotValid(slots[i].Id, request.SlotMask))
                continue;
            var common = slots[i].GetActualPeriod().Intersect(window);
            if (common.IsEmpty)
                continue;
            hasMatch = true;
            _tempPeriod.Clear();
            _tempPeriod.Merge(common);
            _tempPeriod.Intersect(_availableDayTime);
            if (!_tempPeriod.IsEmpty)
                break;
        }
        return hasMatch;
    }

    static bool IsSlotValid(uint id, uint mask) => (id & ~mask) == 0;
}
