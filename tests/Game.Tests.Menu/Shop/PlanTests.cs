using Engine;
using Game.Config;
using Game.Level;
using Game.Models;
using Game.Shop;
using Game.Startup;
using Game.Ui;
using Services.Ads;
using SVCore;

namespace Game.Tests.Shop;

/// <summary>How quiet the player has it.</summary>
public sealed class PlanTests : StartedGameTest, IDisposable
{
    readonly IProductStore _store = PurchaseContext.Store;

    public PlanTests() => Player.SetPlanOfferShows(0);

    static PlayerModel Player => CoreHub.Models.Get<PlayerModel>();

    static CurrencyModel Purse => CoreHub.Models.Get<CurrencyModel>();

    static MonetizationPlanContext Plans => Window<MonetizationPlanContext>();

    public void Dispose() => PurchaseContext.Store = _store;

    sealed class Store : IProductStore
    {
        public StoreProductInfo? GetInfo(IAPRecord product) => null;

        public Task<StoreReceipt?> BuyAsync(IAPRecord product) => Task.FromResult<StoreReceipt?>(new("", "", ""));
    }

    static void ComeTo(int restaurant, int level)
    {
        PassLevel();
        if (level > 1)
            CoreHub.Models.Get<ProgressModel>().SetLevelCompleted(new(restaurant, level - 1), true);
        Player.EnhancementShopVisited.Value = true;
        CoreHub.States.SetStateData<MainMenuState>(new MainMenuData(new(restaurant, level)));
        CoreHub.States.Get<MainMenuState>().Restart();
    }

    /// <summary>Closes what else opens by itself over the menu, until this comes, or nothing more.</summary>
    static bool Meets<T>() where T : BaseState
    {
        for (int frames = 0, quiet = 0; frames < 1000 && quiet < 20; frames++)
        {
            GameLoop.Play(0.1);
            if (CoreHub.States is not { IsBusy: false, Current: { } current } || CoreHub.ShutterController.Phase > 0)
                quiet = 0;
            else if (current is T)
                return true;
            else if (current is MainMenuState)
                quiet++;
            else
                Press(Key.Escape);
        }
        Assert.IsType<MainMenuState>(CoreHub.States.Current);
        return false;
    }

    [Fact]
    public void The_offer_of_a_quieter_plan_comes_once_and_takes_no_for_an_answer()
    {
        ComeTo(1, 25);
        Assert.False(Meets<NoAdsOfferState>());
        Assert.False(Plans.ObserveOfferAvailability.Value);
        ComeTo(1, 26);
        Assert.True(Meets<NoAdsOfferState>());
        Window<UINoAdsOfferContext>().PurchasePlan(MonetizationPlan.Free);
        Assert.False(Meets<NoAdsOfferState>());
        Assert.Equal((25, MonetizationPlan.Free), (Player.PlanOfferShows, Player.MonetizationPlan.Value));
        ComeTo(1, 26);
        Assert.False(Meets<NoAdsOfferState>());
        Assert.True(Plans.ObserveOfferAvailability.Value);   // in the shop
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_has_the_quietest_plan_gets_prizes_without_the_advertisements()
    {
        PurchaseContext.Store = new Store();
        ComeTo(1, 26);
        Assert.True(Meets<NoAdsOfferState>());
        var coins = Purse.GetBalance(CurrencyTypeEnum.Soft);
        Window<UINoAdsOfferContext>().PurchasePlan(MonetizationPlan.Premium);
        Assert.False(Meets<NoAdsOfferState>());
        Assert.Equal((MonetizationPlan.Premium, coins + 1000), (Plans.ObservePlan.Value, Purse.GetBalance(CurrencyTypeEnum.Soft)));
        Assert.False(Plans.ObserveOfferAvailability.Value);
        AdsManager.Instance.AdsDebugMode = AdsAvailabilityModeEnum.ForceDisable;
        Assert.True(AdsManager.Instance.ShowRewardedVideo("shop").Result.IsSuccess);
        Assert.False(AdsManager.Instance.IsAdOpen.Value);
        Assert.Equal(1, CoreHub.Models.Get<AdsModel>().WatchedAdsCount.Value);
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(3, 2, MonetizationPlan.Free, 2, 1)]
    [InlineData(3, 2, MonetizationPlan.Free, 0, 0)]
    [InlineData(3, 2, MonetizationPlan.NoAds, 2, 0)]
    [InlineData(2, 9, MonetizationPlan.Free, 2, 0)]
    public void An_advertisement_comes_after_won_levels_to_those_who_have_not_paid_for_quiet(int restaurant, int level, MonetizationPlan plan, int wins, int shown)
    {
        var (screen, count) = (new DummyAdapter(), 0);
        AdsManager.Instance.Init(screen);
        screen.IsAdOpen.Subscribe(isOpen => count += isOpen ? 1 : 0);
        Player.SetMonetizationPlan(plan);
        Player.SetPlanOfferShows(1);
        ComeTo(restaurant, level);
        Meets<NoAdsOfferState>();
        for (var i = 0; i < wins; i++)
            StartState.Running!.Events.OnLevelCompleted.Invoke(new LevelResultState.LevelResult { Level = new(restaurant, level), Sender = "", Earnings = new(), Rewards = new(), IsCompleted = true });
        for (var i = 0; i < 2; i++)
        {
            ComeTo(restaurant, level);
            Meets<NoAdsOfferState>();
        }
        Assert.Equal(shown, count);
        Assert.Empty(Errors);
    }

    /// <summary>The question counts as asked when nobody could ask it, too.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_player_is_asked_once_for_his_opinion(bool isBroken)
    {
        var asked = 0;
        AppReviewRequester.Service = new Reviews(() =>
        {
            asked++;
            if (isBroken)
                throw new InvalidOperationException("no connection");
        });
        try
        {
            Player.SetPlanOfferShows(1);
            foreach (var level in (int[])[31, 32, 33])
            {
                Assert.Equal(level > 32 ? 1 : 0, asked);
                ComeTo(1, level);
                Meets<NoAdsOfferState>();
            }
            Assert.Equal((1, true), (asked, Player.HasReviewedApp));
            Assert.Equal(isBroken ? 1 : 0, Errors.Count);
        }
        finally
        {
            AppReviewRequester.Service = null;
        }
    }

    [Fact]
    public void Whoever_was_asked_at_the_very_beginning_is_not_asked_again()
    {
        new AppReviewRequester().RequestReviewAsync(LevelId.First).Wait();
        Assert.False(AppReviewRequester.CanRequestReview(new(2, 1)));
    }

    sealed class Reviews(Action ask) : IAppReviewService
    {
        public Task AskAsync()
        {
            ask();
            return Task.CompletedTask;
        }
    }
}
