using Engine;

namespace Services.Notifications;

/// <summary>A notice that waits in a <see cref="NotificationQueue"/>.</summary>
public sealed class NotificationData
{
    /// <summary>The platform's name for the notice.</summary>
    public string Id { get; set; } = "";

    public int Type { get; set; }

    public DateTime Date { get; set; }
}

/// <summary>
/// The simple way to keep notices apart, for those who plan them themselves. It tells when the next one may come: three hours from all
/// others, and never at night. Notices that have to be withdrawn are told by their ids.
/// </summary>
public sealed class NotificationQueue
{
    public const int QUEUE_LIMIT = 5;
    public const int TIME_BETWEEN_PUSH = 10800;   // seconds
    public const int MIN_DAY_HOUR = 9;
    public const int MAX_DAY_HOUR = 23;

    const int StepMinutes = 30;

    public DateTime LastFiredNotificationTime { get; set; } = DateTime.MinValue;

    public List<NotificationData?> Queue { get; } = [];

    public void Enqueue(NotificationData? data)
    {
        if (data != null)
            Queue.Add(data);
    }

    /// <summary>True while there is room for another notice. <see cref="Enqueue"/> takes it also without asking.</summary>
    public bool CanEnqueue() => Queue.Count < QUEUE_LIMIT;

    public void ClearOutdated(Action<string> clearAction)
    {
        Queue.Remove(null);
        var now = Calendar.Now;
        for (var i = Queue.Count - 1; i >= 0; i--)
        {
            if (Queue[i] is not { } data || data.Date >= now)
                continue;
            if (data.Date > LastFiredNotificationTime)
                LastFiredNotificationTime = data.Date;
            clearAction(data.Id);
            Queue.RemoveAt(i);
        }
    }

    public void ClearAll(Action<string> clearAction)
    {
        ClearOutdated(clearAction);
        foreach (var data in Queue)
            if (data != null)
                clearAction(data.Id);
        Queue.Clear();
    }

    /// <summary>Removes all notices of a type.</summary>
    /// <returns>The first of them in the queue; null when there was none.</returns>
    public NotificationData? Remove(int type, Action<string> clearAction)
    {
        ClearOutdated(clearAction);
        NotificationData? removed = null;
        for (var i = Queue.Count - 1; i >= 0; i--)
        {
            if (Queue[i] is not { } data || data.Type != type)
                continue;
            removed = data;
            clearAction(data.Id);
            Queue.RemoveAt(i);
        }
        return removed;
    }

    public bool IsQueuedAndOutdated(int type)
    {
        var now = Calendar.Now;
        return Queue.Exists(data => data?.Type == type && data.Date < now);
    }

    public DateTime GetNextNotificationTime(DateTime desired)
    {
        var earliest = LastFiredNotificationTime.AddSeconds(TIME_BETWEEN_PUSH);
        var time = ShiftTimeToPermittedInterval(earliest < desired ? desired : earliest);
        while (CollidesWithQueue(time))
            time = ShiftTimeToPermittedInterval(time.AddMinutes(StepMinutes));
        return time;
    }

    public static DateTime ShiftTimeToPermittedInterval(DateTime time) => time.Hour switch
    {
        >= MAX_DAY_HOUR => time.Date.AddHours(24 + MIN_DAY_HOUR),
        < MIN_DAY_HOUR => time.Date.AddHours(MIN_DAY_HOUR),
        _ => time,
    };

    public bool CollidesWithQueue(DateTime time) =>
        Queue.Exists(data => data != null && Math.Abs(Math.Round((data.Date - time).TotalSeconds)) < TIME_BETWEEN_PUSH);
}
