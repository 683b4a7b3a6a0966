using System.IO;
using Engine;
using Newtonsoft.Json;
using Services.Network;
using Varnholt.Tools;

namespace Services.Analytics;

/// <summary>
/// The game's own collection of what happens in it. Events wait in a file, and every ten seconds all of them are posted together. Those
/// that the server has taken are removed, and the others come again with the next post.
/// </summary>
/// <remarks>Call it from the main thread, and only when the player has agreed.</remarks>
public static class TRKSDK
{
    static PropertyHolder? _properties;
    static EventHolder? _events;
    static CollectionClient? _client;
    static string? _userId;

    static TRKSDK() => GameLoop.OnReset(static () =>
    {
        _properties = null;
        _events = null;
        _client = null;
        _userId = null;
    });

    public static PropertyHolder Properties => _properties ??= new();

    public static EventHolder Events => _events ??= new();

    internal static bool IsVerbose { get; private set; }

    /// <summary>True while a post is on its way and has no answer yet.</summary>
    internal static bool IsSending => _client is { IsSending: true };

    internal static string? UserId => _userId ??= ReadUserId();

    /// <param name="baseUrl">The collection server; the usual one unless somebody says otherwise.</param>
    public static void Init(string apiKey, string appShortId, string? baseUrl = null)
    {
        if (_client.IsAlive())
            return;
        try
        {
            var holder = UtilsSceneObject.GetPermanent("[TRKSDK]");
            _client = holder.Add<CollectionClient>();
            _client.Connect(apiKey, appShortId, baseUrl ?? Constants.BaseUrl);
        }
        catch (Exception error)
        {
            Prod.LogException(error);
        }
    }

    /// <summary>For developers: the log then holds everything that is sent.</summary>
    public static void SetVerboseLogging(bool enabled) => IsVerbose = enabled;

    /// <param name="parameters">Texts, booleans and numbers.</param>
    public static void TrackEvent(string name, Dictionary<string, object>? parameters = null)
    {
        try
        {
            parameters?.Add(Constants.TRK_EventParametersBalanceKey, Properties.GetString(Constants.TRK_LocalPropsBalanceKey, "")!);
            var text = parameters == null ? null : JsonConvert.SerializeObject(parameters);
            Events.AddEvent(new(Guid.NewGuid().ToString(), name, Calendar.UtcNow, text));
        }
        catch (Exception error)
        {
            Prod.LogException(error);
        }
    }

    public static void Purchase(int level, string productId, double price, string orderId, string receipt, bool purchasedDuringBattle) =>
        TrackEvent(Constants.TRK_EventPayment, new()
        {
            ["level"] = level,
            ["product"] = productId,
            ["price"] = price,
            ["transactionId"] = orderId,
            ["receipt"] = receipt,
            ["during_battle"] = purchasedDuringBattle,
        });

    public static void AdRevenue(int level, string placement, double revenue, bool interstitial) =>
        TrackEvent(Constants.TRK_EventAdRevenue, new()
        {
            ["level"] = level,
            ["placement"] = placement,
            ["revenue"] = revenue,
            ["interstitial"] = interstitial,
        });

    public static void LevelStart(int level, int attempt) =>
        TrackEvent(Constants.TRK_EventLevelStart, new() { ["level"] = level, ["attempt"] = attempt });

    public static void LevelEnd(int level, int attempt, bool levelCompleted, int boostersUsed, int continuationUsed) =>
        TrackEvent(Constants.TRK_EventLevelEnd, new()
        {
            ["level"] = level,
            ["attempt"] = attempt,
            ["result"] = levelCompleted,
            ["boosters"] = boostersUsed,
            ["continuations"] = continuationUsed,
        });

    /// <summary>Which configuration the game runs with. Every event carries it.</summary>
    public static void SetBalanceId(string balanceId) => SetProperty(Constants.TRK_LocalPropsBalanceKey, balanceId);

    public static void SetProperty(string key, string value) => Properties.SetString(key, value);

    public static void SetProperty(string key, bool value) => Properties.SetBool(key, value);

    public static void SetProperty(string key, long value) => Properties.SetLong(key, value);

    public static void SetProperty(string key, double value) => Properties.SetDouble(key, value);

    public static void SetUserId(string userId)
    {
        if (userId == UserId)
            return;
        _userId = userId;
        Preferences.Set(Constants.Prefs_UserIdKey, CredentialCipher.EncryptString(userId));
        Preferences.Save();
    }

    /// <summary>The player does not agree any more: nothing is sent, and nothing stays on the disk.</summary>
    public static void Forget()
    {
        if (_client.IsAlive())
            _client!.SceneObject.Destroy();
        Events.Forget();
        Properties.Forget();
        Preferences.Delete(Constants.Prefs_TRKIdKey);
        Preferences.Delete(Constants.Prefs_UserIdKey);
        Preferences.Save();
        _client = null;
        _userId = null;
    }

    static string? ReadUserId()
    {
        try
        {
            var locked = Preferences.GetText(Constants.Prefs_UserIdKey);
            return locked == "" ? null : CredentialCipher.DecryptString(locked);
        }
        catch (Exception error) when (error is IOException or FormatException or System.Security.Cryptography.CryptographicException)
        {
            return null;   // it comes with the next connection
        }
    }
}
