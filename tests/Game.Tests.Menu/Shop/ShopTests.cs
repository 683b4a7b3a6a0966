using System.Linq;
using Engine;
using Game.Config;
using Game.Models;
using Game.Progression;
using Game.Shop;
using Game.Startup;
using Game.Ui;
using Services.Ads;
using SVCore;

namespace Game.Tests.Shop;

/// <summary>Buying, from the price to what the player has afterwards.</summary>
public sealed class ShopTests : StartedGameTest, IDisposable
{
    readonly IProductStore _store = PurchaseContext.Store;

    static TradesDB Trades => Window<DatabasesContext>().TradesDB;

    static CurrencyModel Purse => CoreHub.Models.Get<CurrencyModel>();

    static ShopModel Shelf => CoreHub.Models.Get<ShopModel>();

    public void Dispose() => PurchaseContext.Store = _store;

    sealed class Store(bool confirms) : IProductStore
    {
        public StoreProductInfo? GetInfo(IAPRecord product) => null;

        public Task<StoreReceipt?> BuyAsync(IAPRecord product) => Task.FromResult(confirms ? new StoreReceipt("1", "1", "") : null);
    }

    /// <summary>Takes its time.</summary>
    sealed class SlowStore : IProductStore
    {
        readonly TaskCompletionSource<StoreReceipt?> _answer = new();

        public StoreProductInfo? GetInfo(IAPRecord product) => null;

        public Task<StoreReceipt?> BuyAsync(IAPRecord product) => _answer.Task;

        public void Confirm() => _answer.SetResult(new("1", "1", ""));
    }

    /// <summary>Who has paid gets what he has bought; but what he does by then is not disturbed.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_purchase_counts_when_the_store_confirms_it_after_the_window_has_closed(bool isPlan)
    {
        var store = new SlowStore();
        PurchaseContext.Store = store;
        if (isPlan)
        {
            CoreHub.States.Open<NoAdsOfferState>();
            WaitFor<NoAdsOfferState>();
            Window<UINoAdsOfferContext>().PurchasePlan(MonetizationPlan.Premium);
        }
        else
        {
            OpenShopAt(static lot => lot.Price.Kind == PriceKind.InAppProduct).ClickFromUI();
        }
        Press(Key.Escape);
        WaitFor<MainMenuState>();
        StartLevel(1, 2);
        var (coins, crystals) = (Purse.GetBalance(CurrencyTypeEnum.Soft), Purse.GetBalance(CurrencyTypeEnum.Hard));
        store.Confirm();
        GameLoop.Play(2);
        Assert.IsType<LevelState>(CoreHub.States.Current);
        Assert.True(Purse.GetBalance(CurrencyTypeEnum.Soft) > coins || Purse.GetBalance(CurrencyTypeEnum.Hard) > crystals);
        Assert.Empty(Errors);
    }

    static UIInAppShopContext.LotElement OpenShopAt(Predicate<OfferLot> isIt)
    {
        CoreHub.States.Open<InAppShopState>();
        WaitFor<InAppShopState>();
        return FindLot(isIt);
    }

    static UIInAppShopContext.LotElement FindLot(Predicate<OfferLot> isIt) =>
        Window<UIInAppShopContext>().GetAllInChildren<Binding.BaseListElement>().Select(static row => row.Data).OfType<UIInAppShopContext.LotElement>().First(row => row.Config is { } lot && isIt(lot));

    [Fact]
    public void Two_quick_taps_buy_one_thing()
    {
        Purse.SetBalance(CurrencyTypeEnum.Hard, 20, GenericOperationSource.Unknown);
        var cup = OpenShopAt(static lot => lot.Price is { CurrencyType: CurrencyTypeEnum.Hard, AmountValue: 10 });
        cup.ClickFromUI();
        cup.ClickFromUI();
        WaitFor<RewardState>();
        Assert.Equal((10, 100), (Purse.GetBalance(CurrencyTypeEnum.Hard), Purse.GetBalance(CurrencyTypeEnum.Soft)));

        CoreHub.States.SwitchToMainMenu();
        WaitFor<MainMenuState>();
        var pack = OpenShopAt(static lot => lot.Price.InAppAlias == "Crystals60");
        pack.ClickFromUI();
        pack.ClickFromUI();
        WaitFor<CustomDialogState>();
        Press(Key.Down);    // no
        Press(Key.Right);   // yes
        Press(Key.Enter);
        WaitFor<RewardState>();
        GameLoop.Play(3);
        Assert.Equal(70, Purse.GetBalance(CurrencyTypeEnum.Hard));
        Assert.IsNotType<CustomDialogState>(CoreHub.States.Current);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Whoever_does_not_ask_how_it_went_gets_his_things_too()
    {
        Purse.SetBalance(CurrencyTypeEnum.Hard, 10, GenericOperationSource.Unknown);
        Window<PurchaseContext>().BuyAndRedeem(Trades.Offers.Items.First(static lot => lot.Price is { CurrencyType: CurrencyTypeEnum.Hard, AmountValue: 10 }), GenericOperationSource.InAppShop);
        Assert.Equal((0, 100), (Purse.GetBalance(CurrencyTypeEnum.Hard), Purse.GetBalance(CurrencyTypeEnum.Soft)));
    }

    [Theory]
    [InlineData(PriceKind.Free, 0, 0)]
    [InlineData(PriceKind.Currency, 10, 1)]
    public void Only_what_costs_something_is_told_as_a_purchase(PriceKind kind, int price, int told)
    {
        Purse.SetBalance(CurrencyTypeEnum.Hard, price, GenericOperationSource.Unknown);
        var count = 0;
        StartState.Running!.Events.OnVirtualCurrencyPurchase.AddListener(_ => { count++; });
        var lot = new OfferLot(new() { priceConfig = new() { type = kind, currency = new(CurrencyTypeEnum.Hard, price) }, rewards = [new(CurrencyTypeEnum.Soft, 5)] });
        lot.ResolveTrades(Trades);
        Assert.Equal(PurchaseContext.BuyRequestFailedReasonEnum.Success, Buy(lot));
        Assert.Equal((told, 5), (count, Purse.GetBalance(CurrencyTypeEnum.Soft)));
        Assert.Equal(told, CoreHub.Models.Get<ShopModel>().PurchaseCount);   // of two saves, one with purchases is never replaced without a question
    }

    /// <summary>"NOW" is free in the last minute.</summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(30, 1)]
    public void What_is_paid_for_counts_as_a_purchase(int price, int purchases)
    {
        Purse.SetBalance(CurrencyTypeEnum.Soft, price, GenericOperationSource.Unknown);
        Assert.True(Window<PurchaseContext>().TryPay(new(CurrencyTypeEnum.Soft, price), GenericOperationSource.EnhancementShop, "speed_up"));
        Assert.Equal(purchases, CoreHub.Models.Get<ShopModel>().PurchaseCount);
    }

    /// <summary>The analytics hear of it only when it has a name.</summary>
    [Theory]
    [InlineData(30, "cat", true, 1)]
    [InlineData(30, null, true, 0)]
    [InlineData(29, "cat", false, 0)]
    public void Who_has_enough_pays_and_all_others_are_led_to_the_shop(int coins, string? item, bool pays, int told)
    {
        Purse.SetBalance(CurrencyTypeEnum.Soft, coins, GenericOperationSource.Unknown);
        var count = 0;
        StartState.Running!.Events.OnVirtualCurrencyPurchase.AddListener(_ => { count++; });
        Assert.Equal(pays, Window<PurchaseContext>().TryPay(new(CurrencyTypeEnum.Soft, 30), GenericOperationSource.Unknown, item));
        Assert.Equal((pays ? 0 : coins, told), (Purse.GetBalance(CurrencyTypeEnum.Soft), count));
        GameLoop.Play(1);
        Assert.Equal(!pays, StatesManager.IsSettledIn<InAppShopState>());
    }

    [Theory]
    [InlineData(PriceKind.Free, 0, true, false)]
    [InlineData(PriceKind.Currency, 0, true, false)]
    [InlineData(PriceKind.Currency, 1, false, true)]
    [InlineData(PriceKind.InAppProduct, 0, false, true)]
    [InlineData(PriceKind.RewardedAd, 0, false, false)]   // it costs time
    public void A_lot_is_free_when_it_costs_neither_money_nor_time(PriceKind kind, int price, bool isFree, bool isPaid)
    {
        var lot = new OfferLot(new() { priceConfig = new() { type = kind, currency = new(CurrencyTypeEnum.Soft, price) } });
        Assert.Equal((isFree, isPaid), (lot.Price.IsFree, lot.IsPaid()));
    }

    [Fact]
    public void Who_does_not_wait_for_an_advertisement_has_none_to_watch()
    {
        AdsManager.Instance.AdsDebugMode = AdsAvailabilityModeEnum.ForceDisable;
        var wait = UnavailableAdState.WaitForAdAsync();
        WaitFor<UnavailableAdState>();
        Assert.False(wait.IsCompleted);
        Press(Key.Escape);
        WaitFor<MainMenuState>();
        Assert.False(wait.Result);
        AdsManager.Instance.AdsDebugMode = AdsAvailabilityModeEnum.ForceEnable;
        Assert.True(UnavailableAdState.WaitForAdAsync().Result);
    }

    [Fact]
    public void A_window_that_covers_the_wait_for_an_advertisement_does_not_end_it()
    {
        AdsManager.Instance.AdsDebugMode = AdsAvailabilityModeEnum.ForceDisable;
        var wait = UnavailableAdState.WaitForAdAsync();
        WaitFor<UnavailableAdState>();
        CoreHub.States.Open<SettingsState>();
        WaitFor<SettingsState>();
        Press(Key.Escape);
        WaitFor<UnavailableAdState>();
        Assert.False(wait.IsCompleted);
        AdsManager.Instance.AdsDebugMode = AdsAvailabilityModeEnum.ForceEnable;
        GameLoop.Play(1);
        Window<UIUnavailableAdContext>().OnClickShowAd();
        Assert.True(wait.Result);
    }

    static PurchaseContext.BuyRequestFailedReasonEnum Buy(ITradeLot lot)
    {
        var outcome = PurchaseContext.BuyRequestFailedReasonEnum.Unknown;
        Window<PurchaseContext>().BuyAndRedeem(lot, GenericOperationSource.InAppShop, _ => outcome = PurchaseContext.BuyRequestFailedReasonEnum.Success, reason => outcome = reason);
        GameLoop.Play(0.1);
        return outcome;
    }

    [Fact]
    public void Every_lot_has_a_name_a_price_and_rewards_that_exist()
    {
        Assert.Equal(Trades.Operators.Sum(static source => source.Lots.Count), Trades.Lots.Count);
        Assert.All(Trades.Lots.Values, static lot =>
        {
            Assert.NotEmpty(lot.Rewards);
            Assert.All(lot.Rewards, static reward => Assert.NotNull(reward.Reward));
            Assert.DoesNotContain(lot.PriceText(), (string[])["", "-", LocKeys.Common.CoreGenericError.Localize()]);
        });
        Assert.Equal("OfferStore.3", Trades.Offers.Items[2].Id);
        Assert.Equal("OfferStore.11/SetChef", Trades.Offers.Items[10].Id);
        Assert.All(Enum.GetValues<TradeKind>(), static kind => Assert.NotNull(Trades.GetSpecialLot(kind)));
    }

    [Theory]
    [InlineData(9, false)]
    [InlineData(10, true)]
    public void A_price_is_taken_whole_or_not_at_all(int crystals, bool buys)
    {
        Purse.SetBalance(CurrencyTypeEnum.Hard, crystals, GenericOperationSource.Unknown);
        var cup = Trades.Offers.Items.First(static lot => lot.Price is { CurrencyType: CurrencyTypeEnum.Hard, AmountValue: 10 });
        Assert.Equal(buys ? PurchaseContext.BuyRequestFailedReasonEnum.Success : PurchaseContext.BuyRequestFailedReasonEnum.NotEnough, Buy(cup));
        Assert.Equal(buys ? (0, 100) : (crystals, 0), (Purse.GetBalance(CurrencyTypeEnum.Hard), Purse.GetBalance(CurrencyTypeEnum.Soft)));
    }

    /// <summary>Nothing is given before the store has confirmed it.</summary>
    [Theory]
    [InlineData(true, 60)]
    [InlineData(false, 0)]
    public void A_product_counts_when_the_store_says_so(bool confirms, int crystals)
    {
        PurchaseContext.Store = new Store(confirms);
        Buy(Trades.Offers.Items.First(static lot => lot.Price.InAppAlias == "Crystals60"));
        Assert.Equal(crystals, Purse.GetBalance(CurrencyTypeEnum.Hard));
    }

    [Fact]
    public void Whatever_holds_nothing_costs_nothing()
    {
        Purse.SetBalance(CurrencyTypeEnum.Hard, 100, GenericOperationSource.Unknown);
        var broken = new OfferLot(new() { priceConfig = new() { type = PriceKind.Currency, currency = new(CurrencyTypeEnum.Hard, 10) }, rewards = [new((CurrencyTypeEnum)77, 1)] });
        broken.ResolveTrades(Trades);
        Assert.Equal(PurchaseContext.BuyRequestFailedReasonEnum.UnknownError, Buy(broken));
        Assert.Equal(100, Purse.GetBalance(CurrencyTypeEnum.Hard));
    }

    [Fact]
    public void After_some_advertisements_a_lot_rests_and_then_begins_anew()
    {
        GameLoop.Play(6);   // until the first advertisement is there
        var lot = Trades.Offers.Items.First(static lot => lot.Price.Kind == PriceKind.RewardedAd);
        for (var i = 0; i < Shelf.MaxSequentialAds; i++)
        {
            Assert.True(Shelf.CanWatchAd(lot.Id));
            Assert.Equal(PurchaseContext.BuyRequestFailedReasonEnum.Success, Watch(lot));
        }
        Assert.False(Shelf.CanWatchAd(lot.Id));
        CoreHub.States.RestartGame();   // somebody else signs in
        WaitFor<MainMenuState>();
        GameLoop.Play(Shelf.AdsCooldown - 20, 1);
        Assert.False(Shelf.CanWatchAd(lot.Id));
        GameLoop.Play(20, 1);
        Assert.Equal(default, Shelf.GetStamp(lot.Id));

        Assert.Equal(PurchaseContext.BuyRequestFailedReasonEnum.UnknownError, Watch(lot, closesEarly: true));
        Assert.Equal(0, Shelf.GetStamp(lot.Id).Count);
        Assert.Equal(Shelf.MaxSequentialAds, CoreHub.Models.Get<AdsModel>().WatchedAdsCount.Value);
    }

    /// <summary>A lesson scrolls there and lights them: coins for everybody, and a boost for whom it is open.</summary>
    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 2)]
    public void Whatever_is_paid_with_an_advertisement_can_be_shown(bool hasBoost, int count)
    {
        CoreHub.Models.Get<BoostsModel>().SetUnlocked(BoostTypeEnum.RefillPatience, hasBoost);
        CoreHub.States.Open<InAppShopState>();
        WaitFor<InAppShopState>();
        var view = CoreHub.States.Get<InAppShopState>().Data.View!;
        view.ShowSegmentAsync(ShopSegment.Products, default).Forget();
        GameLoop.Play(1.5);
        var shelf = (RectTransform)Window<UIInAppShopContext>().GetAllInChildren<RectMask>().Single().Transform;
        var lots = view.GetAdProducts();
        Assert.Equal(count, lots.Length);
        Assert.All(lots, lot => Assert.True(lot.SceneObject.IsActive && shelf.ToLocalPoint(lot.Position) is var place && shelf.Rect.Contains(new(place.X, place.Y))));
    }

    [Fact]
    public void While_a_prize_flies_the_menu_stays_dark_until_the_shop_is_back()
    {
        var film = OpenShopAt(static lot => lot.Price.Kind == PriceKind.RewardedAd);
        GameLoop.Play(6);   // until one is there
        film.ClickFromUI();
        WaitFor<RewardState>();
        GameLoop.Play(2);
        var shade = Scenes.FindAll<ModalShadow>().Single().Get<CanvasGroup>()!;
        Press(Key.Escape);
        GameLoop.Play(0.3);
        for (var seconds = 0.0; !CoreHub.States.IsCurrentAndIdle<InAppShopState>(); seconds += 0.1)
        {
            Assert.InRange(shade.Alpha, 0.9f, 1);
            Assert.True(shade.BlocksRaycasts && seconds < 3);
            GameLoop.Play(0.1);
        }
    }

    /// <summary>Watches an advertisement for something in the shop, and waits until the next one is there.</summary>
    static PurchaseContext.BuyRequestFailedReasonEnum Watch(ITradeLot lot, bool closesEarly = false)
    {
        var outcome = PurchaseContext.BuyRequestFailedReasonEnum.Unknown;
        Window<PurchaseContext>().BuyAndRedeem(lot, GenericOperationSource.InAppShop, _ => outcome = PurchaseContext.BuyRequestFailedReasonEnum.Success, reason => outcome = reason);
        GameLoop.Play(2);
        Assert.Equal(PurchaseContext.BuyRequestFailedReasonEnum.Unknown, outcome);
        Assert.Equal((true, 0), (AdsManager.Instance.IsAdOpen.Value, Time.Scale));
        if (closesEarly)
            Press(Key.Escape);
        GameLoop.Play(4);
        Assert.Equal((false, 1), (AdsManager.Instance.IsAdOpen.Value, Time.Scale));
        GameLoop.Play(5);
        return outcome;
    }

    /// <summary>Who taps a boost that he does not have can buy a pack, and uses the first of it at once.</summary>
    [Fact]
    public void A_boost_can_be_bought_in_the_middle_of_a_level()
    {
        CoreHub.Models.Get<ProgressModel>().SetLevelCompleted(new(1, 39), true);
        StartLevel(1, 40);
        WaitForPlay();
        var boost = Window<UIHUDTopbarContext>().Boosts.First(static boost => boost.BoostType == BoostTypeEnum.FreezeClients);
        GameLoop.Play(10);   // until somebody is there for whom time can stand still
        boost.ClickFromUI();
        WaitFor<ExtraBoostsState>();
        Window<UIExtraBoostsContext>().Purchase();   // without a coin
        WaitFor<InAppShopState>();
        FindLot(static lot => lot.Price.Kind == PriceKind.InAppProduct).ClickFromUI();
        WaitFor<CustomDialogState>();   // whether he wants to pay
        Assert.Equal(0, Time.Scale);
        Press(Key.Escape);
        WaitFor<InAppShopState>();
        Press(Key.Escape);
        WaitFor<ExtraBoostsState>();
        Assert.Equal(0, Time.Scale);
        Purse.Add(CurrencyTypeEnum.Soft, 1000, GenericOperationSource.Unknown);
        Window<UIExtraBoostsContext>().Purchase();
        WaitFor<LevelState>();
        GameLoop.Play(0.2);
        Assert.Equal((0, true), (Time.Scale, Window<UIBoostEffects>().IsPlaying));
        GameLoop.Play(2.5);
        Assert.Equal(2, boost.Count.Value);
        Assert.True(boost.NormalizedReloading.Value > 0);
        Assert.Equal(1, Time.Scale);

        CoreHub.States.SwitchToMainMenu(addToStack: true);
        WaitFor<MainMenuState>();
        Window<UIMainMenuContext>().OpenInAppShop();
        WaitFor<InAppShopState>();
        Assert.Equal(1, Time.Scale);   // here nothing has to stand still for it
        Assert.Empty(Errors);
    }

    /// <summary>A newcomer finds no boosts that he could not use for many levels yet.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_window_shows_what_can_be_had_here(bool isNewcomer)
    {
        foreach (var boost in Enum.GetValues<BoostTypeEnum>())
            if (boost != BoostTypeEnum.Unknown)
                CoreHub.Models.Get<BoostsModel>().SetUnlocked(boost, !isNewcomer);
        CoreHub.States.Open<InAppShopState>();
        WaitFor<InAppShopState>();
        GameLoop.Play(0.5);
        var prices = Window<UIInAppShopContext>().GetAllInChildren<Text>().Where(static text => text.SceneObject.IsActive && (text.Name == "Price" || text.Transform.Parent?.Name == "Film")).Select(static text => text.Content).ToArray();
        Assert.Equal(Trades.Offers.Items.Where(lot => !isNewcomer || !HasBoost(lot)).Select(static lot => lot.PriceText()).Order(), prices.Order());
        Press(Key.Escape);
        WaitFor<MainMenuState>();
        Assert.Empty(Errors);
    }

    static bool HasBoost(OfferLot lot) =>
        lot.PacketRewards.Any(static reward => CurrencyTypeHelpers.BoostTypeOf(reward.Currency) != BoostTypeEnum.Unknown);
}
