using System.Linq;
using Engine;
using Game.Background;
using Game.Equipment;
using Game.Level;
using Game.Models;
using Game.Progression;
using Game.Ui;
using Game.World;
using SVCore;

namespace Game.Tests.Progression;

/// <summary>The player makes his restaurant better.</summary>
public sealed class EnhancementTests : StartedGameTest
{
    const int Saved = 500;

    static EnhancementsContext Enhancements => Window<EnhancementsContext>();

    static UIEnhancementShopContext Shop => Window<UIEnhancementShopContext>();

    static CurrencyModel Purse => CoreHub.Models.Get<CurrencyModel>();

    static EnhancementConfig Find(string name) => Enhancements.ActiveEnhancements.First(config => config.Name == name);

    /// <summary>Brings a player to a level, who has won all before it.</summary>
    static LevelId ComeTo(int level)
    {
        var current = new LevelId(1, level);
        if (level > 1)
            CoreHub.Models.Get<ProgressModel>().SetLevelCompleted(current with { Level = level - 1 }, true);
        Purse.SetBalance(CurrencyTypeEnum.Soft, Saved, GenericOperationSource.Unknown);
        CoreHub.Models.Get<PlayerModel>().EnhancementShopVisited.Value = true;   // it does not open by itself
        Window<NotificationsContext>().SetPrePermissionAsked();
        CoreHub.States.SetStateData<MainMenuState>(new MainMenuData(current));
        CoreHub.States.Get<MainMenuState>().Restart();
        WaitFor<MainMenuState>();
        return current;
    }

    [Fact]
    public void What_the_player_buys_is_paid_once_unpacked_and_stands_in_the_next_level()
    {
        ComeTo(6);
        Window<UIMainMenuContext>().OpenShop();
        WaitFor<EnhancementShopState>();
        var cart = Find("cleaner");
        Shop.Select(cart);
        var price = Enhancements.GetNextLevel(cart).SoftPrice;
        Shop.Buy();
        Shop.Buy();
        Assert.Equal(Saved - price, Purse.GetBalance(CurrencyTypeEnum.Soft));
        Assert.Equal([cart], Enhancements.DeliveredEnhancements);
        Assert.Equal(0, cart.Targets[0]!.ActiveLevel);

        Shop.SkipDelivery();   // the last minute is free
        WaitFor<OrderDeliveredState>();
        Assert.Equal(Saved - price, Purse.GetBalance(CurrencyTypeEnum.Soft));
        Window<UIOrderDeliveredContext>().Collect();
        WaitFor<MainMenuState>();
        Window<UIMainMenuContext>().OpenSettings();
        WaitFor<SettingsState>();
        Press(Key.Escape);
        WaitFor<MainMenuState>();   // and not to the empty box
        Assert.Empty(Enhancements.DeliveredEnhancements);
        Assert.All(cart.Targets, static target => Assert.Equal(1, target!.ActiveLevel));

        StartLevel(1, 6);
        WaitForPlay();
        Assert.Equal(1, Window<RestaurantContext>().View!.Placements.First(static placement => placement.Code == EquipmentType.CleanerStorage).CurrentLevel);
        Assert.Empty(Errors);
    }

    /// <summary>The player buys something, and presses all that leads him on until he is left alone.</summary>
    static void BuyByHand(string name)
    {
        WaitFor<EnhancementShopState>();
        GameLoop.Play(4);   // he looks first: a window that opens by itself does not answer at once
        Tap(PlaceOf(Shop.GetEnhancementTab(Find(name).Id)!), rhythm: 1);
        TapOn(Shop, "Buy");
        TapOn(Shop, "Skip");
        WaitFor<OrderDeliveredState>();
        GameLoop.Play(2);
        TapOn(Window<UIOrderDeliveredContext>(), "Collect");
        GameLoop.Play(8);
        Assert.Equal(1, Enhancements.GetEnhancementState(Find(name).Id).Level);

        static void TapOn(Component window, string button) =>
            Tap(PlaceOf(window.GetAllInChildren<Button>().Find(one => one.Name == button)!), rhythm: 1);
    }

    /// <summary>The player has won a level, and comes back to the menu.</summary>
    static void ComeBackFromLevel()
    {
        PassLevel();
        CoreHub.Models.Get<PlayerModel>().EnhancementShopVisited.Value = false;
        CoreHub.States.Get<MainMenuState>().Restart();
        GameLoop.Play(8);
    }

    [Fact]
    public void The_kitchen_opens_by_itself_once_after_a_level()
    {
        ComeTo(6);
        Window<UIMainMenuContext>().OpenShop();
        BuyByHand("cleaner");
        Assert.IsType<MainMenuState>(CoreHub.States.Current);   // he has just seen what else there is

        var recommended = Enhancements.GetRecommended(ComeTo(8))!;
        ComeBackFromLevel();
        Assert.IsType<EnhancementShopState>(CoreHub.States.Current);
        Assert.Equal(recommended.Id, Shop.SelectedEnhancement);
        Shop.Back();
        GameLoop.Play(8);
        Assert.IsType<MainMenuState>(CoreHub.States.Current);
        ComeBackFromLevel();
        Assert.IsType<EnhancementShopState>(CoreHub.States.Current);
        Assert.Empty(Errors);
    }

    /// <summary>Sends the cart on its way, and pays for it to arrive at once.</summary>
    static void BuyAtOnce()
    {
        WaitFor<EnhancementShopState>();
        Shop.Select(Find("cleaner"));
        Shop.Buy();
        Shop.SkipDelivery();
        WaitFor<OrderDeliveredState>();
        Window<UIOrderDeliveredContext>().Collect();
        GameLoop.Play(8);
        Assert.All(Find("cleaner").Targets, static target => Assert.Equal(1, target!.ActiveLevel));
    }

    static void OpenBriefing()
    {
        Window<UIMainMenuPlayButtonContext>().Play();
        WaitFor<BriefingState>();
    }

    [Fact]
    public void What_is_bought_during_a_briefing_is_there_before_its_level()
    {
        ComeTo(6);
        OpenBriefing();
        Window<UILevelBriefingContext>().OpenShop();
        BuyAtOnce();
        WaitFor<BriefingState>();
        Window<UILevelBriefingContext>().Play();
        WaitFor<LevelState>();
        Assert.Empty(Errors);
    }

    [Fact]
    public void Two_boxes_one_after_the_other_lead_back_to_the_briefing()
    {
        ComeTo(6);
        OpenBriefing();
        Window<UILevelBriefingContext>().OpenShop();
        WaitFor<EnhancementShopState>();
        foreach (var name in (string[])["cleaner", "table"])
        {
            Shop.Select(Find(name));
            Shop.Buy();
        }
        Enhancements.SkipDelivery(Find("cleaner").Id);
        WaitFor<OrderDeliveredState>();
        Enhancements.SkipDelivery(Find("table").Id);
        Window<UIOrderDeliveredContext>().Collect();
        WaitFor<MainMenuState>();
        WaitFor<OrderDeliveredState>();
        GameLoop.Play(5);
        Window<UIOrderDeliveredContext>().Collect();
        WaitFor<BriefingState>();
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whom_a_box_calls_out_of_the_kitchen_comes_back_unless_he_has_bought_something(bool hasBought)
    {
        ComeTo(6);
        var (former, wanted) = (Find("cleaner"), Find("table"));
        Enhancements.PurchaseNextLevel(former.Id);
        Window<UIMainMenuContext>().OpenShop();
        WaitFor<EnhancementShopState>();
        Shop.Select(wanted);
        if (hasBought)
            Shop.Buy();
        Enhancements.SkipDelivery(former.Id);
        WaitFor<OrderDeliveredState>();
        GameLoop.Play(5);
        Window<UIOrderDeliveredContext>().Collect();
        GameLoop.Play(8);
        Assert.Equal(hasBought ? typeof(MainMenuState) : typeof(EnhancementShopState), CoreHub.States.Current?.GetType());
        if (!hasBought)
            Assert.Equal(wanted.Id, Shop.SelectedEnhancement);
        Assert.Equal(1, Enhancements.GetEnhancementState(former.Id).Level);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_closes_the_kitchen_after_a_box_has_called_him_out_of_it_is_not_led_there_again()
    {
        ComeTo(6);
        Enhancements.PurchaseNextLevel(Find("cleaner").Id);
        Window<UIMainMenuContext>().OpenShop();
        WaitFor<EnhancementShopState>();
        Enhancements.SkipDelivery(Find("cleaner").Id);
        WaitFor<OrderDeliveredState>();
        GameLoop.Play(5);
        Window<UIOrderDeliveredContext>().Collect();
        WaitFor<MainMenuState>();
        Window<UIMainMenuContext>().OpenShop();
        WaitFor<EnhancementShopState>();
        Shop.Back();
        GameLoop.Play(8);
        Assert.IsType<MainMenuState>(CoreHub.States.Current);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_box_leaves_the_player_in_the_kitchen_until_a_lesson_there_is_over()
    {
        ComeTo(6);
        Window<UIMainMenuContext>().OpenShop();
        WaitFor<EnhancementShopState>();
        var features = Window<GameSessionContext>().GameFeatures;
        features.Lock(this, GameFeature.EnhancementsWindowCloseButton);
        Shop.Select(Find("cleaner"));
        Shop.Buy();
        Shop.SkipDelivery();
        GameLoop.Play(5);
        Assert.IsType<EnhancementShopState>(CoreHub.States.Current);
        features.Unlock(this, GameFeature.EnhancementsWindowCloseButton);
        WaitFor<OrderDeliveredState>();
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_has_said_later_three_times_is_not_asked_for_notices_again()
    {
        var notices = Window<NotificationsContext>();
        var features = Window<GameSessionContext>().GameFeatures;
        for (var times = 0; times <= 3; times++)
        {
            ComeTo(6);
            Window<UIMainMenuContext>().OpenShop();
            WaitFor<EnhancementShopState>();
            Assert.Equal(times < 3, features.IsEnabled(GameFeature.EnhancementsWindowRequestNotifications));
            notices.PostponePrePermissionRequest();
            Shop.Back();
            WaitFor<MainMenuState>();
        }
    }

    [Fact]
    public void Clothes_call_who_can_pay_them_when_the_kitchen_has_nothing_left_to_sell()
    {
        var level = ComeTo(8);
        var mark = Window<UIMainMenuContext>().SceneObject.Find("Bottom/Outfit/New")!;
        Assert.False(mark.IsActive);
        foreach (var upgrade in Enhancements.ActiveEnhancements.Where(one => Enhancements.IsNextLevelForSale(level, one)))
            Enhancements.PurchaseNextLevel(upgrade.Id);
        GameLoop.Play(0.2);
        Assert.True(mark.IsActive);
        Purse.SetBalance(CurrencyTypeEnum.Soft, 0, GenericOperationSource.Unknown);
        GameLoop.Play(0.2);
        Assert.False(mark.IsActive);
    }

    [Fact]
    public void Deliveries_cover_nothing_in_the_menu()
    {
        ComeTo(21);
        foreach (var upgrade in Enhancements.ActiveEnhancements)
            Enhancements.PurchaseNextLevel(upgrade.Id);
        GameLoop.Play(0.5);
        var buttons = Window<UIMainMenuContext>().GetAllInChildren<Button>();
        Assert.Contains(buttons, static button => button.GetInParents<Game.Events.CandyEventWidget>() != null);
        foreach (var button in buttons)
        {
            var hits = new List<PointerHit>();
            EventSystem.Current!.RaycastAll(new() { Position = PlaceOf(button) }, hits);
            Assert.True(hits.FirstOrDefault().Object?.GetInParents<Button>() == button, $"{button.SceneObject.Path} lies below {hits.FirstOrDefault().Object?.Path}");
        }
    }

    [Fact]
    public void What_is_bought_after_a_defeat_arrives_too()
    {
        ComeTo(6);
        StartLevel(1, 6);
        WaitForPlay();
        Window<GameSessionContext>().FinishLevel("test", LevelEndReason.UserExit);
        CoreHub.States.Open<LevelResultState>();
        WaitFor<LevelResultState>();
        Window<UILevelFailedContext>().OpenShop();
        BuyAtOnce();
        Assert.IsType<MainMenuState>(CoreHub.States.Current);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_box_that_arrives_during_a_briefing_or_a_level_opens_before_the_next_level()
    {
        ComeTo(6);
        OpenBriefing();
        var cart = Find("cleaner");
        Enhancements.PurchaseNextLevel(cart.Id);
        Enhancements.SkipDelivery(cart.Id);
        GameLoop.Play(5);
        Assert.IsType<BriefingState>(CoreHub.States.Current);
        Window<UILevelBriefingContext>().Play();
        WaitFor<OrderDeliveredState>();
        var place = Window<RestaurantContext>().View!.Placements.First(static placement => placement.Code == EquipmentType.CleanerStorage);
        var oldCart = place.ShownView;
        Window<UIOrderDeliveredContext>().Collect();
        WaitFor<LevelState>();
        Assert.NotSame(oldCart, place.ShownView);   // the new one is unpacked before the goal of the level darkens the room
        WaitForPlay();
        Assert.Equal(new(1, 6), LevelState.CurrentLevel);
        Assert.Equal(1, place.CurrentLevel);

        Enhancements.PurchaseNextLevel(cart.Id);
        Enhancements.SkipDelivery(cart.Id);
        GameLoop.Play(5);
        Assert.IsType<LevelState>(CoreHub.States.Current);
        Assert.Equal(1, cart.Targets[0]!.ActiveLevel);
        Assert.Empty(Errors);
    }

    [Fact]
    public void After_a_level_the_box_that_came_meanwhile_opens_and_the_kitchen_waits_for_the_next_level()
    {
        ComeTo(6);
        CoreHub.States.SetStateData<EnhancementShopState>(new EnhancementShopState.ShopData(Find("coffee_machine").Id));   // where he looked last
        StartLevel(1, 6);
        WaitForPlay();
        var cart = Find("cleaner");
        Enhancements.PurchaseNextLevel(cart.Id);
        Enhancements.SkipDelivery(cart.Id);
        Window<GameSessionContext>().FinishLevel("test", LevelEndReason.DebugAction);
        WaitFor<LevelResultState>();
        CoreHub.Models.Get<PlayerModel>().EnhancementShopVisited.Value = false;
        Window<UILevelCompletedContext>().ExitMenu();
        WaitFor<OrderDeliveredState>();
        Assert.False(CoreHub.States.HaveStateOnStack<EnhancementShopState>());
        Window<UIOrderDeliveredContext>().Collect();
        GameLoop.Play(8);
        Assert.IsType<MainMenuState>(CoreHub.States.Current);
        PassLevel();
        CoreHub.States.Get<MainMenuState>().Restart();
        WaitFor<EnhancementShopState>();
        Assert.Equal(Enhancements.GetRecommended(new(1, 7))!.Id, Shop.SelectedEnhancement);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Where_upgrades_cost_points_each_won_level_brings_one_and_coins_stay()
    {
        ((RemoteVariables)AppServicesHost.RemoteValues).VariablesContainer.Value = new() { EnhancementCurrency = EnhancementCurrencyABTestType.UpgradePoints };
        var points = CurrencyTypeEnum.UpgradePoint1;
        ComeTo(6);
        Assert.False(Enhancements.CanPurchaseAny(new(1, 6)));
        StartLevel(1, 6);
        WaitForPlay();
        Window<GameSessionContext>().FinishLevel("test", LevelEndReason.DebugAction);
        WaitFor<LevelResultState>();
        Assert.Equal((1, 0), (Purse.GetPending(points), Purse.GetBalance(points)));
        Window<UILevelCompletedContext>().ExitMenu();
        WaitFor<MainMenuState>();
        GameLoop.Play(8);
        Assert.Equal((0, 1), (Purse.GetPending(points), Purse.GetBalance(points)));

        var coins = Purse.GetBalance(CurrencyTypeEnum.Soft);
        Window<UIMainMenuContext>().OpenShop();
        WaitFor<EnhancementShopState>();
        Shop.Select(Find("cleaner"));
        Assert.Equal(new CurrencyAmount(points, 1), Shop.SelectedEnhancementPrice);
        Shop.Buy();
        Shop.Select(Find("table"));
        Shop.Buy();   // there is no point left for it
        Assert.Equal((0, coins), (Purse.GetBalance(points), Purse.GetBalance(CurrencyTypeEnum.Soft)));
        Assert.Equal([Find("cleaner")], Enhancements.DeliveredEnhancements);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Money_stays_with_who_cannot_have_the_next_level()
    {
        var current = ComeTo(2);
        Window<UIMainMenuContext>().OpenShop();
        WaitFor<EnhancementShopState>();
        foreach (var locked in (string[])["table", "waffles"])
        {
            Shop.Select(Find(locked));
            Shop.Buy();
        }
        Assert.Equal(Saved, Purse.GetBalance(CurrencyTypeEnum.Soft));

        Purse.SetBalance(CurrencyTypeEnum.Soft, 1, GenericOperationSource.Unknown);
        Shop.Select(Find("cleaner"));
        Assert.False(Enhancements.CanPurchaseAny(current));
        Shop.Buy();
        WaitFor<Game.Shop.InAppShopState>();   // where there is more
        Assert.Equal(1, Purse.GetBalance(CurrencyTypeEnum.Soft));
        Assert.Empty(Enhancements.DeliveredEnhancements);
    }

    [Fact]
    public void Each_level_of_the_restaurant_recommends_what_is_due_and_open()
    {
        Assert.Null(Enhancements.GetRecommended(new(1, 1)));
        Assert.Equal("cleaner", Enhancements.GetRecommended(new(1, 6))?.Name);
        Enhancements.PurchaseNextLevel(Find("cleaner").Id);   // on its way
        Assert.Equal("table", Enhancements.GetRecommended(new(1, 6))?.Name);
        Enhancements.PurchaseNextLevel(Find("table").Id, skipDelivery: true);
        Assert.Equal("coffee_machine", Enhancements.GetRecommended(new(1, 6))?.Name);
        Enhancements.PurchaseNextLevel(Find("coffee_machine").Id);
        Assert.Null(Enhancements.GetRecommended(new(1, 7)));
        Assert.Equal("reception", Enhancements.GetRecommended(new(1, 8))?.Name);
        Assert.Null(Enhancements.GetRecommended(new(1, 4)));
        GameLoop.Play(0.5);   // what the menu shows of it is loaded
    }

    [Fact]
    public void A_delivery_can_be_hurried_and_only_what_has_arrived_is_received()
    {
        var table = Find("table");
        Enhancements.SpeedUpDelivery(table.Id);
        Enhancements.ReceiveDeliveryIfReady(table.Id);
        Assert.Equal(EnhancementUpgradeState.Default, Enhancements.GetEnhancementState(table.Id));

        Enhancements.PurchaseNextLevel(table.Id);
        Assert.InRange(Enhancements.GetRemainingDeliveryTime(table.Id), 299, 300);
        Enhancements.ReceiveDeliveryIfReady(table.Id);
        Assert.False(Enhancements.HasAnyDelivered);
        Enhancements.SpeedUpDelivery(table.Id);   // by half an hour
        Assert.True(Enhancements.HasAnyDelivered);
        Enhancements.ReceiveDeliveryIfReady(table.Id);
        Assert.Equal((1, false), (Enhancements.GetEnhancementState(table.Id).Level, Enhancements.HasAnyDelivering));
        GameLoop.Play(0.5);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]   // in the middle of a game
    public void What_was_bought_by_a_clock_that_was_wrong_arrives_in_its_usual_time(bool isReloaded)
    {
        var table = Find("table");
        Enhancements.PurchaseNextLevel(table.Id);
        Calendar.Start -= TimeSpan.FromDays(365);
        if (isReloaded)
            Window<RestaurantContext>().LoadWorldAsync(1, forceReload: true).Forget();
        GameLoop.Play(2);
        Assert.InRange(Enhancements.GetRemainingDeliveryTime(table.Id), 250, 300);
    }

    [Fact]
    public void A_box_with_a_level_that_is_no_longer_there_does_not_come_again_and_again()
    {
        var table = Find("table");
        var last = table.TotalEnhancementLevels - 1;
        Window<StorageContext>().Get<EquipmentData>().SetEnhancementState(table.Id, EnhancementUpgradeState.Default with { Level = last + 1, DeliveryState = DeliveryState.InProgress });
        Window<RestaurantContext>().LoadWorldAsync(1, forceReload: true).Forget();
        GameLoop.Play(1);
        Assert.Equal((last, false), (Enhancements.GetEnhancementState(table.Id).Level, Enhancements.HasAnyDelivering));
    }

    [Theory]
    [InlineData("table", "AssignationPrice 2>3, Patience 0>7, StainDelay 24>30")]
    [InlineData("cleaner", "CleanDuration 3>2.3")]
    [InlineData("coffee_machine", "Production 4>3.2, Slots 1>2")]
    [InlineData("waffles", "Price 10>11")]
    public void The_player_sees_what_an_upgrade_changes(string name, string expected)
    {
        var config = Find(name);
        var diffs = EnhancementEffectsCalculator.GetDiffs(config.GetLevel(0), config.GetLevel(1), config.GetLevel(0), config.GetLevel(config.TotalEnhancementLevels - 1));
        Assert.Equal(expected, string.Join(", ", diffs.Select(static diff => FormattableString.Invariant($"{diff.Type} {diff.Prev:0.#}>{diff.Next:0.#}"))));
    }
}
