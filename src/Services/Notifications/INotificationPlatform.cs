using System.Threading;

namespace Services.Notifications;

/// <summary>Whether notices may be shown.</summary>
public enum ExtendedPermissionStatus
{
    NotAsked = 0,
    Pending = 1,
    Granted = 2,

    /// <summary>He can be asked once more.</summary>
    DeniedOnce = 3,
    DeniedPermanently = 4,
}

/// <summary>Whatever shows notices outside the game's window, at the time that it is told.</summary>
public interface INotificationPlatform
{
    bool IsSupported { get; }

    void Initialize();

    ExtendedPermissionStatus GetPermissionStatus();

    Task<ExtendedPermissionStatus> RequestPermissionsAsync(CancellationToken token);

    /// <param name="time">By the clock on the player's wall.</param>
    /// <returns>What it is called off by.</returns>
    int Schedule(string title, string text, DateTime time);

    void Cancel(int id);

    void CancelAll();

    /// <summary>Takes back one that is shown.</summary>
    void CancelDelivered(int id);

    void CancelAllDelivered();
}

/// <summary>For developers who do not want to wait for days.</summary>
public interface IDebuggablePlatform
{
    bool IsVerboseLoggingEnabled { get; set; }

    /// <summary>Everything comes within a second, and says when it would have come.</summary>
    bool IsFastDeliveryEnabled { get; set; }
}
