using System.Threading;

namespace Services.Notifications;

/// <summary>What the player has answered when he was asked whether notices may be shown.</summary>
public enum ExtendedPermissionStatus
{
    NotAsked = 0,
    Pending = 1,
    Granted = 2,

    /// <summary>The player has said no, but can be asked once more.</summary>
    DeniedOnce = 3,
    DeniedPermanently = 4,
}

/// <summary>Shows notices outside the game's window, each at its time.</summary>
public interface INotificationPlatform
{
    bool IsSupported { get; }

    void Initialize();

    ExtendedPermissionStatus GetPermissionStatus();

    Task<ExtendedPermissionStatus> RequestPermissionsAsync(CancellationToken token);

    /// <param name="time">The player's local time.</param>
    /// <returns>The number for <see cref="Cancel"/> and <see cref="CancelDelivered"/>.</returns>
    int Schedule(string title, string text, DateTime time);

    void Cancel(int id);

    void CancelAll();

    /// <summary>Takes back a notice that is shown.</summary>
    void CancelDelivered(int id);

    void CancelAllDelivered();
}

/// <summary>Switches for developers who do not want to wait for days.</summary>
public interface IDebuggablePlatform
{
    bool IsVerboseLoggingEnabled { get; set; }

    /// <summary>True lets all notices come within a second, and say when they would have come.</summary>
    bool IsFastDeliveryEnabled { get; set; }
}
