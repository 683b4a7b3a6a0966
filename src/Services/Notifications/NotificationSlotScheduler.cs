using System.Linq;
using System.Threading;
using Engine;
using Varnholt.Tools.EnumExtensions;

namespace Services.Notifications;

/// <summary>
/// Makes a plan of all requests for notices and hands it to the platform. Many changes at once lead to one new plan. While the player is at
/// the game the plan moves on, so that the first notice comes some hours after he has left. When he looks elsewhere, it stays as it is.
/// </summary>
/// <remarks>Requests end with the program. Ask for the same notices again at each start.</remarks>
public sealed class NotificationSlotScheduler : IDisposable
{
    const double ThrottleTimeSeconds = 1;
    const double RetrySeconds = 60;

    readonly List<NotificationRequest> _requests = [];
    readonly List<ScheduledNotification> _schedule = [];
    readonly List<TimeSlot> _timeSlots = [];
    readonly INotificationPlatform _platform;
    readonly ScheduleSolver _solver;
    readonly TimeSpan _periodAfterAppClose;
    IDisposable? _executionCycle;
    DateTime _nextRebuildTime = DateTime.MaxValue, _lastLook = DateTime.MinValue;

    /// <param name="platform">What shows the notices; null for the desktop of this computer.</param>
    /// <param name="settings">When notices may come. Empty settings stand for the usual ones.</param>
    public NotificationSlotScheduler(INotificationPlatform? platform = null, ScheduleSettings settings = default)
    {
        _platform = platform ?? DefaultPlatform.CreateDefault();
        if (settings.IsEmpty)
            settings = DefaultScheduleSettings.CreateDefault();
        _solver = new(settings);
        _periodAfterAppClose = settings.PeriodAfterAppClose;
        foreach (var slot in settings.Slots)
        {
            var place = _timeSlots.FindIndex(other => other.GetFullPeriod().From > slot.From);
            _timeSlots.Insert(place < 0 ? _timeSlots.Count : place, new(slot));
        }
    }

    /// <summary>Tells each new plan.</summary>
    public event Action<IReadOnlyList<ScheduledNotification>>? ScheduleUpdated;

    public bool IsSupported => _platform.IsSupported;

    public bool IsVerboseLoggingEnabled => _platform is IDebuggablePlatform { IsVerboseLoggingEnabled: true };

    public bool IsFastDeliveryEnabled => _platform is IDebuggablePlatform { IsFastDeliveryEnabled: true };

    /// <summary>The player's local time.</summary>
    static DateTime GetCurrentTime() => Calendar.Now;

    /// <summary>Begins to plan. Notices of an earlier run are withdrawn.</summary>
    public void Initialize()
    {
        if (!IsSupported)
            return;
        if (_platform is IDebuggablePlatform debuggable)
        {
            debuggable.IsVerboseLoggingEnabled = false;
            debuggable.IsFastDeliveryEnabled = false;
        }
        // A clock that jumps, such as that of a computer which has slept, must lead to a new plan before the platform looks at the old one.
        _executionCycle = FrameStreams.EveryUpdate.Subscribe(_ => RunExecutionCycle());
        App.FocusChanged += FinishPlan;
        _platform.Initialize();
        _platform.CancelAll();
        _platform.CancelAllDelivered();
        InitializeFlexibleSlots(GetCurrentTime().TimeOfDay);
    }

    public void Schedule(in NotificationRequest request)
    {
        if (!IsSupported)
            return;
        if (request.IsUnique)
            CancelOfType(request.Type);
        if (request.SendAfter <= GetCurrentTime())
            return;
        _requests.Add(request);
        MarkScheduleForRebuildThrottled();
    }

    public void CancelOfType(uint type)
    {
        if (_requests.RemoveAll(request => request.Type == type) > 0)
            MarkScheduleForRebuildThrottled();
    }

    public void CancelOfType<T>(T type) where T : struct, Enum
    {
        if (IsSupported)
            CancelOfType(EnumTools<T>.To<uint>(type));
    }

    public ExtendedPermissionStatus GetPermissionStatus() => _platform.GetPermissionStatus();

    public Task<ExtendedPermissionStatus> RequestPermissionsAsync(CancellationToken token) => _platform.RequestPermissionsAsync(token);

    public void MarkScheduleForRebuild() => _nextRebuildTime = GetCurrentTime();

    public void Dispose()
    {
        _executionCycle?.Dispose();
        App.FocusChanged -= FinishPlan;
        (_platform as IDisposable)?.Dispose();
    }

    void MarkScheduleForRebuildThrottled() => _nextRebuildTime = GetCurrentTime().AddSeconds(ThrottleTimeSeconds);

    /// <summary>Narrows flexible slots of the day around the times at which the player last came to play in them.</summary>
    void InitializeFlexibleSlots(TimeSpan logInTime)
    {
        Dictionary<uint, TimeSpan>? times = null;
        var hasChanged = false;
        foreach (var slot in _timeSlots)
        {
            if (!slot.CanBeNarrowed)
                continue;
            times ??= NotificationSlotPrefs.ReadNarrowingLogInTimes();
            if (slot.GetFullPeriod().Contains(logInTime))
            {
                times[slot.Id] = logInTime;
                hasChanged = true;
            }
            if (times.TryGetValue(slot.Id, out var time) && slot.GetFullPeriod().Contains(time))
                slot.NarrowAround(time);
        }
        if (hasChanged)
            NotificationSlotPrefs.WriteNarrowingLogInTimes(times!);
    }

    void RunExecutionCycle()
    {
        if (!App.HasFocus)
            return;
        var now = GetCurrentTime();
        if (now < _lastLook && _requests.Count > 0)
            _nextRebuildTime = now;   // somebody has set the clock back
        _lastLook = now;
        if (now >= _nextRebuildTime)
            Plan(now);
    }

    /// <summary>Plans the newest requests at once when the player leaves the game.</summary>
    void FinishPlan(bool hasFocus)
    {
        var now = GetCurrentTime();
        if (!hasFocus && now.AddSeconds(ThrottleTimeSeconds) >= _nextRebuildTime)
            Plan(now);
    }

    void Plan(DateTime now)
    {
        _nextRebuildTime = now.AddSeconds(RetrySeconds);   // in case that this plan fails
        var nextRequest = ValidateRequests(now);
        var planEnd = RebuildSchedule(now);
        _nextRebuildTime = nextRequest < planEnd ? nextRequest : planEnd;
    }

    /// <summary>Drops requests whose time has come while the player was at the game.</summary>
    /// <returns>The time of the next request.</returns>
    DateTime ValidateRequests(DateTime now)
    {
        _requests.RemoveAll(request => request.SendAfter <= now);
        var limit = DateTime.MaxValue;
        foreach (var request in _requests)
            if (request.SendAfter < limit)
                limit = request.SendAfter;
        return limit;
    }

    /// <returns>The time at which the first notice would come too soon after the player has left, so that a new plan is needed.</returns>
    DateTime RebuildSchedule(DateTime now)
    {
        _solver.SolveNonAlloc(now, _requests, _timeSlots, _schedule);
        _platform.CancelAll();
        foreach (var (_, time, title, text) in _schedule)
            _platform.Schedule(title, text, time);
        ScheduleUpdated?.Invoke(_schedule);
        // The first notice of the plan is the most important one of its day, and not always the earliest.
        return _schedule.Count == 0 ? DateTime.MaxValue : _schedule.Min(static notice => notice.Time) - _periodAfterAppClose;
    }
}
