/*
 * Passes calls on to a wrapped platform, which keeps the notices and gives out their ids. Only
 * Schedule steps in, and only during fast delivery: it writes the planned time into the title and
 * shortens the wait. DefaultPlatform puts this wrapper around the desktop's platform.
 */
using System.Globalization;
using System.Threading;

namespace Services.Notifications;

/// <summary>Lets developers see at once what another platform would show in the course of days.</summary>
public sealed class DebuggablePlatform(INotificationPlatform platform) : INotificationPlatform, IDebuggablePlatform, IDisposable
{
    const string FastTitle = "[From {0:MM/dd hh:mm tt}] {1}";

    public bool IsVerboseLoggingEnabled { get; set; }

    /// <summary>
    /// Read at each Schedule call, so a change leaves notices already handed on as they are.
    /// </summary>
    public bool IsFastDeliveryEnabled { get; set; }

    public bool IsSupported => platform.IsSupported;

    public void Initialize() => platform.Initialize();

    public ExtendedPermissionStatus GetPermissionStatus() => platform.GetPermissionStatus();

    public Task<ExtendedPermissionStatus> RequestPermissionsAsync(CancellationToken token) => platform.RequestPermissionsAsync(token);

    public int Schedule(string title, string text, DateTime time)
    {
        if (!IsFastDeliveryEnabled)
            return platform.Schedule(title, text, time);
        // One reading of the clock serves both the difference and the sum. A time already past
        // gives a wait of zero, so the notice is due at once.
        var now = Engine.Calendar.Now;
        return platform.Schedule(string.Format(CultureInfo.CurrentCulture, FastTitle, time, title), text, now + SpeedUp(time - now));
    }

    public void Cancel(int id) => platform.Cancel(id);

    public void CancelAll() => platform.CancelAll();

    public void CancelDelivered(int id) => platform.CancelDelivered(id);

    public void CancelAllDelivered() => platform.CancelAllDelivered();

    /// <summary>
    /// The wrapper owns the wrapped platform and ends it too, if it can be disposed.
    /// </summary>
    public void Dispose() => (platform as IDisposable)?.Dispose();

    /// <summary>Shortens the wait, but keeps the order: three hours become 67 milliseconds, a week 192.</summary>
    static TimeSpan SpeedUp(TimeSpan interval) => TimeSpan.FromMilliseconds(Math.Pow(Math.Max(0, interval.TotalMilliseconds), 0.26));
}

public static class DefaultPlatform
{
    public static INotificationPlatform CreateDefault() => new DebuggablePlatform(new DesktopNotificationPlatform());
}
