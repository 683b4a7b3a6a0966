using System.Linq;
using Engine;
using Game.Background;
using Game.Events;
using Game.Level;
using Game.Models;
using Game.Progression;
using Game.Shop;
using Game.Startup;
using Game.Tutorial;
using Game.Ui;
using SVCore;

namespace Game.Tests.Events;

/// <summary>The season menu as the player walks through it.</summary>
public sealed class SeasonMenuTests : StartedGameTest
{
    const GenericOperationSource Reason = GenericOperationSource.DebugConsole;

    public SeasonMenuTests()
    {
        CoreHub.Models.Get<ProgressModel>().SetLevelCompleted(new(1, 12), true);
        CoreHub.Models.Get<PlayerModel>().EnhancementShopVisited.Value = true;   // it would open by itself, like lessons
        Window<TutorialContext>().Disable();
        ReopenMenu();
    }

    static BattlepassModel Pass => CoreHub.Models.Get<BattlepassModel>();

    static CurrencyModel Purse => CoreHub.Models.Get<CurrencyModel>();

    static UIBattlepassContext Menu => Window<UIBattlepassContext>();

    static BattlepassWidget Widget => Window<UIMainMenuContext>().GetInChildren<BattlepassWidget>(includeInactive: true)!;

    static void ReopenMenu()
    {
        CoreHub.States.SetStateData<MainMenuState>(new MainMenuData(new(1, 13)));
        CoreHub.States.Get<MainMenuState>().Restart();
        WaitFor<MainMenuState>();
    }

    static void Earn(int medals)
    {
        Pass.AddMedals(medals, Reason);
        Pass.ApplyPendingMedals();
    }

    static void Open()
    {
        Widget.OpenBattlepass();
        WaitFor<BattlepassState>();
        for (var i = 0; i < 100 && !Menu.IsWindowReady; i++)
            GameLoop.Play(0.1);
        Assert.True(Menu.IsWindowReady);
    }

    static string States() => string.Join(" ", Menu.Items.Take(4).Select(static item => $"{item.FreeRewardCollectState.Value}/{item.GoldRewardCollectState.Value}"));

    [Fact]
    public void Medals_become_steps_when_the_menu_opens_and_each_step_is_announced_once()
    {
        var announced = 0;
        StartState.Running!.Events.OnBattlepassTierReached.AddListener(() => { announced++; });
        Earn(8);
        Assert.Equal(0, Pass.CurrentTier.Value);
        Open();
        Assert.Equal((2, 2, "Available/Locked Available/Locked Locked/Locked Locked/Locked"), (Pass.CurrentTier.Value, announced, States()));
        Menu.Close();
        WaitFor<MainMenuState>();
        Open();
        Assert.Equal(2, announced);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Two_taps_on_a_prize_give_it_once()
    {
        Earn(8);
        Open();
        Menu.Items[0].Click1();
        Menu.Items[0].Click1();
        Menu.Items[0].Click2();   // golden
        Menu.Items[2].Click1();   // not reached
        GameLoop.Play(2);
        Assert.Equal(20, Purse.GetBalance(CurrencyTypeEnum.Hard));
        Assert.StartsWith("Collected/Locked Available/Locked", States());
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_golden_side_is_bought_once_and_opens_what_is_reached()
    {
        Purse.SetBalance(CurrencyTypeEnum.Hard, 400, Reason);
        Earn(8);
        Open();
        Menu.ShowPremium();
        GameLoop.Play(1);
        var price = TapButton<UIBattlepassPremiumContext>("Buy");
        Tap(price, 0.6);
        GameLoop.Play(6);
        Assert.Equal((250, 1, true), (Purse.GetBalance(CurrencyTypeEnum.Hard), Purse.GetBalance(CurrencyTypeEnum.GoldenTicket), Pass.VipActive.Value));
        Assert.False(CoreHub.ContextManager.Contains<UIBattlepassPremiumContext>() && Window<UIBattlepassPremiumContext>().IsVisible);
        GameLoop.Play(1);
        Assert.Contains(Window<UIGenericInfoPopupContext>().GetAllInChildren<Text>(), static text => text.Content.Contains("Each step brings a golden prize"));
        Assert.StartsWith("Available/Available Available/Available Locked/Locked", States());
        Menu.Items[0].Click2();
        Assert.Equal(265, Purse.GetBalance(CurrencyTypeEnum.Hard));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_cannot_pay_for_the_golden_side_is_led_to_the_shop_and_back()
    {
        Open();
        Menu.ShowPremium();
        GameLoop.Play(1);
        TapButton<UIBattlepassPremiumContext>("Buy");
        WaitFor<InAppShopState>();
        CoreHub.States.GoBack();
        WaitFor<BattlepassState>();
        Assert.False(Pass.VipActive.Value);
    }

    [Fact]
    public void A_won_level_brings_medals_which_the_player_sees_arrive()
    {
        StartLevel(1, 13);
        WaitForPlay();
        Window<GameSessionContext>().FinishLevel("test", LevelEndReason.DebugAction);
        GameLoop.Play(5);
        WaitFor<LevelResultState>();
        Assert.Equal((3, 0), (Pass.PendingMedals.Value, Pass.TotalMedals.Value));
        Window<UILevelCompletedContext>().ExitMenu();
        WaitFor<MainMenuState>();
        GameLoop.Play(8);
        Assert.Equal((0, 3), (Pass.PendingMedals.Value, Pass.TotalMedals.Value));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_season_that_ends_while_its_menu_is_open_leads_to_its_last_prizes_and_the_next_one_begins()
    {
        Earn(8);
        Open();
        Calendar.Start = new(2030, 7, 1, 0, 0, 5, DateTimeKind.Utc);
        GameLoop.Play(5);
        WaitFor<BattlepassCompleteState>();
        Assert.False(CoreHub.States.Get<BattlepassCompleteState>().Data!.AllCollected);
        Press(Key.Escape);
        Press(Key.Escape);
        WaitFor<RewardState>();
        for (var i = 0; i < 20 && CoreHub.States.Current is RewardState; i++)
        {
            Press(Key.Escape);
            GameLoop.Play(0.5);
        }
        WaitFor<MainMenuState>();
        GameLoop.Play(5);
        Assert.IsType<MainMenuState>(CoreHub.States.Current);
        Assert.Equal((86, 0, 20, 60), (Pass.CurrentSeason.Value, Pass.CurrentTier.Value, Purse.GetBalance(CurrencyTypeEnum.Hard), Purse.GetBalance(CurrencyTypeEnum.Soft)));
        Open();
        Assert.StartsWith("Locked/Locked", States());
        Assert.Empty(Errors);
    }

    /// <summary>What was won in the last level counts too, although nobody has seen it yet.</summary>
    [Theory]
    [InlineData("Collect", false, 400 + 20, 60)]
    [InlineData("Collect", true, 400 + 20, 60)]
    [InlineData("Buy", false, 400 + 20 - 150 + 15, 60 + 150)]
    [InlineData("Buy", true, 400 + 20 - 150 + 15, 60 + 150)]
    public void Who_comes_back_after_the_season_gets_what_he_left_and_can_still_open_the_golden_side(string button, bool withKeys, int diamonds, int coins)
    {
        Purse.SetBalance(CurrencyTypeEnum.Hard, 400, Reason);
        Earn(3);
        Pass.AddMedals(5, Reason);
        Calendar.Start = new(2030, 7, 20, 0, 0, 0, DateTimeKind.Utc);
        Widget.OpenBattlepass();
        WaitFor<BattlepassCompleteState>();
        if (withKeys)
            ChooseWithKeys(isPrice: button == "Buy");
        else
            TapButton<UIBattlepassNonCollectedCompleteContext>(button);
        WaitFor<RewardState>();
        Assert.Equal((diamonds, coins, 86), (Purse.GetBalance(CurrencyTypeEnum.Hard), Purse.GetBalance(CurrencyTypeEnum.Soft), Pass.CurrentSeason.Value));
        CoreHub.States.GoBack();
        WaitFor<MainMenuState>();
        Assert.Equal((diamonds, button == "Buy"), (Purse.GetBalance(CurrencyTypeEnum.Hard), Pass.VipActive.Value));   // so late, the ticket pays for two seasons
        Assert.Empty(Errors);

        // The keys begin at the button that collects, and the price lies below it.
        static void ChooseWithKeys(bool isPrice)
        {
            GameLoop.Play(1);
            Press(Key.Down);
            if (isPrice)
                Press(Key.Down);
            Press(Key.Enter);
        }
    }

    [Fact]
    public void Closed_while_it_shows_new_steps_the_menu_opens_with_all_of_them()
    {
        Earn(14);
        Widget.OpenBattlepass();
        WaitFor<BattlepassState>();
        GameLoop.Play(0.6);
        Assert.False(Menu.IsWindowReady);
        Menu.Close();
        WaitFor<MainMenuState>();
        Open();
        Assert.Equal("Available/Locked Available/Locked Available/Locked Locked/Locked", States());
    }

    [Fact]
    public void The_game_can_begin_anew_while_the_menu_is_open()
    {
        Earn(8);
        Open();
        Menu.Items[0].Click1();
        CoreHub.States.RestartGame();
        WaitFor<MainMenuState>();
        Open();
        Assert.StartsWith("Collected/Locked Available/Locked Locked", States());
        Assert.Equal(20, Purse.GetBalance(CurrencyTypeEnum.Hard));
        Assert.Empty(Errors);
    }

    /// <summary>Once, in its last hours, and only while there is something to come back for.</summary>
    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 0)]
    public void Who_is_away_on_the_last_evening_hears_of_it(bool hasEnded, int notices)
    {
        Window<NotificationsContext>().RequestPermission();
        Calendar.Start = new(2030, 6, 29, 12, 0, 0, DateTimeKind.Utc);
        Pass.SetCurrentSeason(hasEnded ? 84 : 85);
        GameLoop.Play(5);
        App.RaiseFocus(false);
        GameLoop.Play(TimeSpan.FromHours(35).TotalSeconds, 60);
        Assert.Equal(notices, Logged.Count(static line => line.StartsWith("Notice: ") && line.Contains(LocKeys.LocalNotifications.BattlePassEndTitle.Localize())));
    }

    [Fact]
    public void Nothing_stays_open_when_the_season_ends_behind_the_offer_of_its_golden_side()
    {
        Open();
        Menu.ShowPremium();
        GameLoop.Play(1);
        Calendar.Start = new(2030, 7, 1, 0, 0, 5, DateTimeKind.Utc);
        GameLoop.Play(5);
        WaitFor<BattlepassCompleteState>();
        Assert.True(CoreHub.States.Get<BattlepassCompleteState>().Data!.AllCollected);
        Assert.False(CoreHub.ContextManager.Contains<UIBattlepassPremiumContext>() && Window<UIBattlepassPremiumContext>().IsVisible);
        Press(Key.Escape);
        WaitFor<MainMenuState>();
        Assert.Equal(86, Pass.CurrentSeason.Value);
    }
}
