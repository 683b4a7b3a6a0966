using Varnholt.Tools.Collections;

namespace Services.Notifications;

/// <summary>
/// Gives every request its moment: day by day, the most important one first, in a slot that it likes, and never so that the player hears too much
/// or too soon. What finds no place on its day waits for the next one, until it would be too late.
/// </summary>
/// <remarks>The day ends and begins anew for the quiet between two notices: the last of an evening does not hold back the first of a morning.</remarks>
public sealed class ScheduleSolver(ScheduleSettings settings)
{
    public const int MaxDaysPlanned = 100;

    readonly CompositePeriod _availableDayTime = new(16), _tempPeriod = new(16);
    readonly Period _dayPeriod = new(settings.From, settings.To);

    /// <param name="now">By the clock on the player's wall.</param>
    /// <param name="slots">From the earliest to the latest.</param>
    /// <param name="notifications">Gets the plan, day by day; within a day the most important one is the first.</param>
    public void SolveNonAlloc(DateTime now, IReadOnlyList<NotificationRequest> requests, IReadOnlyList<TimeSlot> slots, List<ScheduledNotification> notifications)
    {
        notifications.Clear();
        using var waiting = PooledList<NotificationRequest>.Rent(32);
        SortRequestsByPriorityAndTime(requests, waiting);
        var frame = new Period(now.TimeOfDay + settings.PeriodAfterAppClose, TimeSpan.MaxValue).Intersect(_dayPeriod);
        var day = now.Date;
        for (var i = 0; i < MaxDaysPlanned && waiting.Count > 0; i++)
        {
            SolveDayNonAlloc(day, frame, slots, waiting, notifications);
            (day, frame) = (day.AddDays(1), _dayPeriod);
        }
    }

    static void SortRequestsByPriorityAndTime(IReadOnlyList<NotificationRequest> requests, PooledList<NotificationRequest> prioritized)
    {
        for (var i = 0; i < requests.Count; i++)
        {
            var (request, place) = (requests[i], 0);
            while (place < prioritized.Count && !ComesBefore(request, prioritized[place]))
                place++;
            prioritized.Insert(place, request);
        }

        static bool ComesBefore(in NotificationRequest a, in NotificationRequest b) => a.Priority > b.Priority || (a.Priority == b.Priority && a.SendAfter < b.SendAfter);
    }

    void SolveDayNonAlloc(DateTime date, Period frame, IReadOnlyList<TimeSlot> slots, PooledList<NotificationRequest> waiting, List<ScheduledNotification> notifications)
    {
        _availableDayTime.Clear();
        _availableDayTime.Merge(frame);
        for (int i = 0, placed = 0; i < waiting.Count && placed < settings.DailyLimit;)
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
                _availableDayTime.Subtract(new Period(time - settings.PeriodBetweenNotifications, time + settings.PeriodBetweenNotifications));
                notifications.Add(new(request.Type, date + time, request.Title, request.Text));
                waiting.RemoveAt(i);
                placed++;
            }
            else if (request.SendBefore.Date <= date)
                waiting.RemoveAt(i);   // its last day is over
            else
            {
                if (hasMatch && request.HasSlotsSpecified)
                    waiting[i] = request.WithSlotMaskAny();
                i++;
            }
        }
    }

    /// <summary>Leaves in <see cref="_tempPeriod"/> when the request can come. Whose own slot is taken may try those that follow.</summary>
    /// <returns>There is a time for it on this day, be it free or not.</returns>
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
