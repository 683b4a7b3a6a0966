using Engine;
using Varnholt.AppModules;

namespace Services.Analytics;

/// <summary>The services that can learn how the game is played.</summary>
[Flags]
public enum AnalyticsNetworkEnum
{
    None = 0,

    /// <summary>The game's own collection.</summary>
    TRK = 1,
    SecondaryAttribution = 4,
    SecondaryTracker = 8,

    /// <summary>Knows which advertisement has brought the player here.</summary>
    Attribution = 16,
    ProductAnalytics = 32,
    AppAnalytics = 64,
}

/// <summary>Which services a build reports to, and by which names they know it. The names are no secrets: every player has them.</summary>
public sealed class AnalyticsSettings : SettingsRootNodeSingleton<AnalyticsSettings>
{
    [Authored]
    public sealed class PlatformSettings
    {
        public string Id = "", Secret = "";
    }

    [Authored]
    public sealed class TRKSettings
    {
        public string ApiKey = "";

        /// <summary>The game's short name, of two or three letters.</summary>
        public string AppShortId = "";
    }

    [Authored]
    public sealed class AttributionSettings
    {
        public string AppToken = "";
    }

    [Authored]
    public sealed class ProductAnalyticsSettings
    {
        public string ApiKey = "";
    }

    [field: Authored] public bool VerboseLog { get; private set; }

    [field: Authored] public AnalyticsNetworkEnum Network { get; internal set; }

    [Authored] public PlatformSettings SecondaryAttributionAndroid = new(), SecondaryAttributioniOS = new();
    [Authored] public TRKSettings TRK_Dev = new(), TRK_Prod = new();
    [Authored] public AttributionSettings AttributionAndroid = new(), AttributioniOS = new();
    [Authored] public ProductAnalyticsSettings ProductAnalyticsAndroid_Dev = new(), ProductAnalyticsAndroid_Prod = new();
    [Authored] public ProductAnalyticsSettings ProductAnalyticsiOS_Dev = new(), ProductAnalyticsiOS_Prod = new();

    public PlatformSettings SecondaryAttribution => SecondaryAttributionAndroid;

    public TRKSettings TRK => TRK_Prod;

    public AttributionSettings Attribution => AttributionAndroid;

    public ProductAnalyticsSettings ProductAnalytics => ProductAnalyticsAndroid_Prod;

    public bool HasTRK => Network.HasFlag(AnalyticsNetworkEnum.TRK);

    public bool HasSecondaryAttribution => Network.HasFlag(AnalyticsNetworkEnum.SecondaryAttribution);

    public bool HasAttribution => Network.HasFlag(AnalyticsNetworkEnum.Attribution);

    public bool HasProductAnalytics => Network.HasFlag(AnalyticsNetworkEnum.ProductAnalytics);
}
