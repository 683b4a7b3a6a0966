using Services.Network;

namespace Services.Analytics;

/// <summary>Names that the collection server and the files of earlier games know.</summary>
static class Constants
{
    public const string TRKVersion = "1.0.1";
    public const string CacheDataFolder = "TRK";
    public const string CacheEventsFile = "a";
    public const string CachePropertiesFile = "b";
    public const string SubmitUri = "/api/user/1.1/submitPayload";
    public const string Prefs_TRKIdKey = "TRKSDK_uid";
    public const string Prefs_UserIdKey = "TRKSDK_userid";
    public const string TRK_LocalPropsBalanceKey = "TRK_Balance";
    public const string TRK_EventParametersBalanceKey = "trk_balance";
    public const string TRK_EventPayment = "trk_payment";
    public const string TRK_EventAdRevenue = "trk_ad_revenue";
    public const string TRK_EventLevelStart = "trk_level_start";
    public const string TRK_EventLevelEnd = "trk_level_end";
    public const int MaxPendingEvents = 500;

    /// <summary>Address of the collection server, which is a part of the game server. Empty when there is none.</summary>
    public static string BaseUrl => NetworkSessionSettings.UsualServerAddress;
}
