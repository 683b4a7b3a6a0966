using System.Threading;
using Engine;
using Services.Notifications;
using SVCore;

namespace Game.Background;

/// <summary>What the player can be told while he is away. Greater numbers are more important.</summary>
public enum NotificationType
{
    EventEnds = 0,
    BattlePassEnds = 1,
    LivesRefill = 2,
    EquipmentDelivered = 3,
}

/// <summary>Whether the game still has to ask the player for notices.</summary>
public enum SimplifiedPermissionStatus
{
    NotAsked = 0,
    Granted = 1,
    Denied = 2,
}

/// <summary>
/// The game's way to tell the player something while he is away. Schedule a notice with every start, and cancel it when it is no longer
/// true. The hour at which it appears is chosen here. The player is asked once whether he wants notices.
/// </summary>
public sealed class NotificationsContext : BaseDataContext
{
    const string PrePermissionPrefsKey = "notifications.lumo.can_ask_pre_permission";
    const string PostponedPrefsKey = "notifications.lumo.postponed";
    const int MostPostponements = 3;

    bool _isPrePermissionAsked;
    NotificationSlotScheduler _notifications = null!;

    public bool IsVerboseLoggingEnabled => _notifications.IsVerboseLoggingEnabled;

    public bool IsFastDeliveryEnabled => _notifications.IsFastDeliveryEnabled;

    /// <summary>True when the player has said "Later" so often that he means "No".</summary>
    public static bool IsPostponedForGood => Preferences.GetInt(PostponedPrefsKey, 0) >= MostPostponements;

    /// <summary>Whether the player may be asked for notices. Nobody asks him twice in one run, or ever again if he said so.</summary>
    public SimplifiedPermissionStatus GetPermissionStatus() => _notifications.GetPermissionStatus() switch
    {
        ExtendedPermissionStatus.Granted => SimplifiedPermissionStatus.Granted,
        ExtendedPermissionStatus.Pending or ExtendedPermissionStatus.DeniedPermanently => SimplifiedPermissionStatus.Denied,
        _ => _isPrePermissionAsked || !ReadCanAskPrePermission() ? SimplifiedPermissionStatus.Denied : SimplifiedPermissionStatus.NotAsked,
    };

    public void Schedule(in NotificationRequest request) => _notifications.Schedule(request);

    public void CancelOfType(NotificationType type) => _notifications.CancelOfType(type);

    public void SetPrePermissionAsked() => _isPrePermissionAsked = true;

    /// <summary>The player wants to be asked another time.</summary>
    public void PostponePrePermissionRequest()
    {
        WriteCanAskPrePermission(true);
        Preferences.Set(PostponedPrefsKey, Preferences.GetInt(PostponedPrefsKey, 0) + 1);
    }

    /// <summary>The player does not want to be asked again.</summary>
    public void DenyPrePermissionRequest() => WriteCanAskPrePermission(false);

    /// <summary>The player wants notices.</summary>
    public void RequestPermission()
    {
        WriteCanAskPrePermission(true);
        _notifications.RequestPermissionsAsync(CancellationToken.None).Forget();
    }

    protected override void OnActivate()
    {
        base.OnActivate();
        _notifications?.Dispose();
        _notifications = new();
        _notifications.Initialize();
    }

    protected override void OnDestroy()
    {
        _notifications?.Dispose();
        base.OnDestroy();
    }

    static bool ReadCanAskPrePermission() => Preferences.GetInt(PrePermissionPrefsKey, 1) == 1;

    static void WriteCanAskPrePermission(bool canAsk) => Preferences.Set(PrePermissionPrefsKey, canAsk ? 1 : 0);
}
