using System.IO;
using System.Linq;
using Engine;
using Services.Analytics;
using EventParameter = Services.Analytics.EventParameter;
using ParameterType = Services.Analytics.ParameterType;

namespace Services.Tests.Analytics;

/// <summary>Who learns what, and only when the player agrees.</summary>
public sealed class AnalyticsManagerTests : ServicesTest
{
    static readonly PaymentEvent _payment = new(7, true, "t-1", "o-1", "gems_10", 2.49m, 1.99, "CHF", "secret");

    readonly Listener _listener = new();

    /// <summary>Writes down what the services of other makers are told.</summary>
    sealed class Listener : IAttributionService, IProductAnalyticsService, IAppAnalyticsService
    {
        public readonly List<string> Heard = [];

        public void Start(string appToken, Action<string> attributed) => attributed("spring-poster");

        public void TrackEvent(string token) => Heard.Add(token);

        public void TrackRevenue(string token, double revenue, string currency, string transactionId) => Heard.Add(FormattableString.Invariant($"{revenue} {currency} {transactionId}"));

        public void TrackAdRevenue(double revenue, string network, string unit, string placement) => Heard.Add($"{network} {unit} {placement}");

        public void Initialize(string apiKey) { }

        public void SetUserId(string userId) => Heard.Add(userId);

        public void LogEvent(string name, IReadOnlyDictionary<string, object> parameters) => Heard.Add(name + string.Concat(parameters.Select(static one => $" {one.Key}={one.Value}")));

        public void LogRevenue(string product, int quantity, double price) => Heard.Add(FormattableString.Invariant($"{quantity} {product} {price}"));

        public void SetUserProperty(string name, object value) => Heard.Add($"{name}={value}");

        public void SetUserPropertyOnce(string name, object value) => Heard.Add($"{name}:={value}");

        public void SetCollectionEnabled(bool enabled) { }

        public void LogEvent(string name, params AppAnalyticsParameter[] parameters) => Heard.Add(name + string.Concat(parameters.Select(static one => $" {one.Name}={one.Value}")));

        public void SetUserProperty(string name, string value) => Heard.Add($"{name}={value}");
    }

    [Fact]
    public void Nothing_is_written_down_before_the_player_agrees_and_nothing_stays_when_he_thinks_better_of_it()
    {
        Play(AnalyticsManager.Instance.InitializeAsync());
        Reach(1);
        Assert.False(Directory.Exists(Path.Combine(Folder, "TRK")));

        UserConsent.Answer(true);
        Reach(2);
        Assert.Single(TRKSDK.Events.GrabPendingEvents());
        Assert.Equal("spring", TRKSDK.Properties.GetString("TRK_Balance", ""));

        UserConsent.Answer(false);
        Reach(3);
        Assert.Empty(TRKSDK.Events.GrabPendingEvents());
        Assert.Empty(Directory.GetFiles(Path.Combine(Folder, "TRK")));
        DiskWriter.Finish(TimeSpan.FromSeconds(30));
        Assert.DoesNotContain("TRK", File.ReadAllText(Path.Combine(Folder, "preferences.json")));

        static void Reach(int level)
        {
            AnalyticsManager.SetBalanceId("spring");
            AnalyticsManager.ProcessEvent(new LevelBeginEvent(level, 1));
            DiskWriter.Finish(TimeSpan.FromSeconds(30));
        }
    }

    [Fact]
    public void A_fault_is_told_once_and_never_says_whose_computer_it_is()
    {
        UserConsent.Answer(true);
        Play(AnalyticsManager.Instance.InitializeAsync());
        for (var frame = 0; frame < 100; frame++)
            Log.Error($"{Folder}/data cannot be read");
        Log.Warning("It rains.");
        var told = TRKSDK.Events.GrabPendingEvents().Single();
        Assert.Equal("error_message", told.Name);
        Assert.Contains("~/data cannot be read", told.Parameters);
        Assert.DoesNotContain(Folder, told.Parameters);
    }

    [Fact]
    public void What_comes_before_a_service_has_started_waits_for_it()
    {
        var adapter = new ProductAnalyticsAdapter(new(), _listener);
        adapter.ProcessEvent(new LevelUpEvent(3));
        adapter.Set("look", 2);
        adapter.SetOnce("first", 1.5m);
        adapter.SetUserId("me");
        Assert.Empty(_listener.Heard);
        adapter.InitAsync();
        adapter.InitAsync();
        Assert.Equal(["me", "look=2", "first:=1.5", "level_up level_id=3"], _listener.Heard);
    }

    public static TheoryData<string, IAnalyticsEvent, string[]> Events => new()
    {
        { "attribution", new LevelUpEvent(50), ["lvl050"] },
        { "attribution", new LevelUpEvent(51), [] },
        { "attribution", _payment, ["2.49 CHF t-1"] },
        { "attribution", Advertisement(AdRevenueEvent.PlatformEnum.Mediation), ["net unit shop"] },
        { "attribution", Advertisement(AdRevenueEvent.PlatformEnum.Unknown), [] },
        { "product", _payment, ["1 gems_10 1.99"] },
        { "product", new LevelEndEvent(2, 1, true, 0, 3), ["level_end level_id=2 attempt=1 win=True boosters_used=0 continuation_used=3"] },
        { "app", new LevelEndEvent(2, 1, true, 0, 3), ["level_end level_id=2 attempt=1 win=True boosters_used=0 continuation_used=3"] },
        { "app", Advertisement(AdRevenueEvent.PlatformEnum.Unknown), ["ad_impression ad_platform=Unknown ad_source=net ad_unit_name=unit ad_format=rewarded value=0.25 currency=USD"] },
        { "app", new CustomEvent("twice", EventParameter.CreateInt("a", 1), new("b", ParameterType.Unknown, "", 0, 0)), ["twice a=1"] },
    };

    [Theory, MemberData(nameof(Events))]
    public void Each_service_hears_an_event_in_its_own_words(string service, IAnalyticsEvent happened, string[] heard)
    {
        BaseAdapter adapter = service switch
        {
            "attribution" => new AttributionAdapter(new(), _listener),
            "product" => new ProductAnalyticsAdapter(new(), _listener),
            _ => new AppAnalyticsAdapter(_listener),
        };
        adapter.InitAsync();
        adapter.ProcessEvent(happened);
        Assert.Equal(heard, _listener.Heard);
    }

    static AdRevenueEvent Advertisement(AdRevenueEvent.PlatformEnum platform) => new(1, platform, "net", "unit", "shop", "rewarded", 0.25, false);
}
