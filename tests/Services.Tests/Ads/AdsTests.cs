using Engine;
using Services.Ads;

namespace Services.Tests.Ads;

public sealed class AdsTests : ServicesTest
{
    const string Rewarded = "rewarded", Between = "between";

    readonly Network _network = new();
    readonly List<RewardedVideoResult> _results = [];

    static AdsManager Ads => AdsManager.Instance;

    /// <summary>A network that does nothing by itself.</summary>
    sealed class Network : IAdMediation
    {
        public readonly List<string> Loads = [], Shows = [];
        public readonly HashSet<string> Ready = [];

        public event Action<AdNotice>? Noticed;

        public void Start(bool mayUsePersonalData) => Tell(new(AdNoticeKind.Started));

        public void Load(string unit) => Loads.Add(unit);

        public bool IsReady(string unit) => Ready.Contains(unit);

        public void Show(string unit, string placement) => Shows.Add($"{unit} for {placement}");

        public void ShowDebugger() { }

        public void Tell(AdNotice notice) => Noticed?.Invoke(notice);

        public void Bring(string unit)
        {
            Ready.Add(unit);
            Tell(new(AdNoticeKind.Loaded, unit));
        }
    }

    void Start()
    {
        Ads.Init(new MediationAdAdapter(_network, Rewarded, Between));
        Ads.OnRewardedVideoResult += _results.Add;
        _network.Bring(Rewarded);
    }

    static RewardedVideoResult? ResultOf(Task<RewardedVideoResult> ad)
    {
        PlayFrames(2);
        return ad.IsCompleted ? ad.Result : null;
    }

    /// <summary>Whatever the network tells, and in which order: an advertisement that was asked for has one result.</summary>
    [Theory]
    [InlineData(RewardedVideoResultEnum.Success, AdNoticeKind.Displayed, AdNoticeKind.Rewarded, AdNoticeKind.Hidden)]
    [InlineData(RewardedVideoResultEnum.Success, AdNoticeKind.Displayed, AdNoticeKind.Rewarded, AdNoticeKind.Rewarded, AdNoticeKind.Hidden)]
    [InlineData(RewardedVideoResultEnum.Cancelled, AdNoticeKind.Displayed, AdNoticeKind.Hidden)]
    [InlineData(RewardedVideoResultEnum.Cancelled, AdNoticeKind.Displayed, AdNoticeKind.Hidden, AdNoticeKind.Rewarded)]
    [InlineData(RewardedVideoResultEnum.Error, AdNoticeKind.DisplayFailed)]
    public void An_advertisement_has_one_result(RewardedVideoResultEnum expected, params AdNoticeKind[] notices)
    {
        Start();
        var ad = Ads.ShowRewardedVideo("shop");
        Assert.True(Ads.IsAdOpen.Value);
        foreach (var notice in notices)
            _network.Tell(new(notice, Rewarded) { Placement = "shop" });
        Assert.Equal((expected, "shop"), (ResultOf(ad)!.Result, ad.Result.Placement));
        Assert.Equal([ad.Result], _results);
        Assert.False(Ads.IsAdOpen.Value);
        Assert.False(Ads.IsRewardedReady);
        Assert.Equal([Rewarded, Between, Rewarded], _network.Loads);
    }

    /// <summary>Nobody gets something for an advertisement that another one has watched.</summary>
    [Fact]
    public void A_result_belongs_to_the_one_who_asked()
    {
        Start();
        var lives = Ads.ShowRewardedVideo("extra_lives");
        Assert.False(ResultOf(Ads.ShowRewardedVideo("shop"))!.IsSuccess);   // one is open
        Assert.Null(ResultOf(lives));
        _network.Tell(new(AdNoticeKind.Hidden, Rewarded) { Placement = "extra_lives" });
        Ads.SetFreeAds(true);
        Assert.True(ResultOf(Ads.ShowRewardedVideo("shop"))!.IsSuccess);
        Assert.False(ResultOf(lives)!.IsSuccess);
        Assert.Equal(["rewarded for extra_lives"], _network.Shows);
    }

    [Theory]
    [InlineData(false, AdsAvailabilityModeEnum.Unchanged, false, false)]
    [InlineData(true, AdsAvailabilityModeEnum.Unchanged, false, true)]
    [InlineData(true, AdsAvailabilityModeEnum.ForceDisable, false, false)]
    [InlineData(false, AdsAvailabilityModeEnum.ForceEnable, false, true)]
    [InlineData(false, AdsAvailabilityModeEnum.ForceDisable, true, true)]
    public void Rewards_can_be_had_when_an_advertisement_is_ready_or_none_is_needed(bool isLoaded, AdsAvailabilityModeEnum mode, bool isFree, bool canHave)
    {
        Ads.Init(new MediationAdAdapter(_network, Rewarded, Between));
        if (isLoaded)
            _network.Bring(Rewarded);
        Ads.AdsDebugMode = mode;
        Ads.SetFreeAds(isFree);
        Assert.Equal(canHave, Ads.IsRewardedReady);
        Assert.Equal(canHave && (isFree || isLoaded), ResultOf(Ads.ShowRewardedVideo("shop")) is not { Result: RewardedVideoResultEnum.Error });
    }

    [Fact]
    public void Without_anybody_who_shows_advertisements_a_wish_for_one_fails_and_harms_nothing()
    {
        Assert.Equal("Rewarded video is not ready", ResultOf(Ads.ShowRewardedVideo("shop"))!.Error);
        Ads.ShowInterstitialVideo();
        Assert.Empty(Errors);
    }

    [Fact]
    public void What_cannot_be_loaded_is_asked_for_again_with_more_and_more_patience()
    {
        Start();
        var waits = new List<int>();
        for (var i = 0; i < 8; i++)
        {
            if (i == 7)
                _network.Bring(Rewarded);   // once it works, patience begins anew
            var (loads, seconds) = (_network.Loads.Count, 0);
            _network.Tell(new(AdNoticeKind.LoadFailed, Rewarded));
            Assert.False(Ads.IsRewardedReady);
            for (; _network.Loads.Count == loads && seconds < 100; seconds++)
                GameLoop.Play(1);
            waits.Add(seconds);
        }
        Assert.Equal([2, 4, 8, 16, 32, 64, 64, 2], waits);
    }

    [Fact]
    public void What_comes_between_levels_gives_no_reward_and_tells_what_it_has_brought_in()
    {
        Start();
        var revenues = new List<AdRevenue>();
        Ads.OnAdRevenue += revenues.Add;
        Ads.ShowInterstitialVideo();   // not loaded yet
        _network.Bring(Between);
        Ads.ShowInterstitialVideo();
        _network.Tell(new(AdNoticeKind.Paid, Between) { Network = "N", Format = "F", Revenue = 0.01 });
        _network.Tell(new(AdNoticeKind.Hidden, Between));
        Assert.Equal(["between for "], _network.Shows);
        Assert.Equal([new(AdsNetworkEnum.Mediation, "N", Between, "", "F", 0.01, Interstitial: true)], revenues);
        Assert.Empty(_results);
        Assert.True(Ads.IsRewardedReady);
    }
}
