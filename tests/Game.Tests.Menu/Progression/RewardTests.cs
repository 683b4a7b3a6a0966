using System.Linq;
using Engine;
using Game.Config;
using Game.Level;
using Game.Models;
using Game.Progression;
using Game.Ui;
using SVCore;

namespace Game.Tests.Progression;

public sealed class RewardTests : StartedGameTest
{
    static RewardAmount.ResolvedReward Reward(string alias, int amount) =>
        new RewardAmount(Window<DatabasesContext>().RewardsDB.GetByAlias(alias)!, new(amount)).Resolve();

    static RewardState.RewardData Data(RewardSource source, params int[] diamonds) => new([.. diamonds.Select(n => new RewardState.Entry(Reward("Hard", n)))], source);

    static readonly Vector2 _beside = new(20, 20);

    static void Click() => Press(Key.Escape);

    [Theory]
    [InlineData(RewardSource.Regular, 0, typeof(UISingleRewardContext))]
    [InlineData(RewardSource.Golden, 1, typeof(UISingleRewardContext))]
    [InlineData(RewardSource.RaceThird, 1, typeof(UISingleRewardContext))]
    [InlineData(RewardSource.RaceThird, 2, typeof(UICompositeRewardContext))]
    [InlineData(RewardSource.BattleFirst, 1, typeof(UICompositeRewardContext))]
    [InlineData(RewardSource.PrizeOther, 1, typeof(UICompositeRewardContext))]
    [InlineData(RewardSource.CollectableEvent, 1, typeof(UIOverlayRewardContext))]
    [InlineData(RewardSource.LevelCompletion, 3, typeof(UIOverlayRewardContext))]
    [InlineData(RewardSource.BattlepassCompletion, 2, typeof(UIOverlayRewardContext))]
    public void The_source_and_the_number_of_rewards_choose_the_window(RewardSource source, int count, Type window) =>
        Assert.Equal(window, RewardState.GetContextType(Data(source, new int[count])));

    [Theory]
    [InlineData(RewardSource.Golden, 1)]
    [InlineData(RewardSource.Regular, 5)]
    [InlineData(RewardSource.RaceFirst, 2)]
    [InlineData(RewardSource.PrizeSecond, 0)]
    [InlineData(RewardSource.LevelCompletion, 7)]
    public void The_player_taps_his_way_back_to_the_menu(RewardSource source, int count)
    {
        RewardState.Show(new(Data(source, new int[count]).Entries, source, pauseGame: true));
        WaitFor<RewardState>();
        Assert.True(CoreHub.PauseManager.IsPaused);
        for (var i = 0; i < 20 && CoreHub.States.Current is RewardState; i++)
        {
            Click();
            GameLoop.Play(0.5);
        }
        WaitFor<MainMenuState>();
        Assert.False(CoreHub.PauseManager.IsPaused);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Any_tap_opens_a_chest_and_only_the_button_takes_what_was_in_it()
    {
        RewardState.Show(Data(RewardSource.BattleFirst, 10, 20));
        WaitFor<RewardState>();
        var window = Window<UICompositeRewardContext>();
        var collect = window.GetAllInChildren<Button>(includeInactive: true).Find(static button => button.Name == "Take")!;
        GameLoop.Play(1);
        Assert.False(collect.IsActiveAndEnabled);
        Tap(_beside, 3);
        Assert.True(collect.IsActiveAndEnabled);
        Tap(_beside, 3);
        Assert.IsType<RewardState>(CoreHub.States.Current);
        Tap(PlaceOf(collect), 3);
        WaitFor<MainMenuState>();
    }

    [Fact]
    public void Each_prize_of_a_chest_flies_out_to_a_place_of_its_own()
    {
        RewardState.Show(Data(RewardSource.BattleFirst, 11, 12, 13));
        WaitFor<RewardState>();
        GameLoop.Play(1);
        Tap(_beside, 3);
        var window = Window<UICompositeRewardContext>();
        var amounts = window.GetAllInChildren<Text>().Where(static text => text.Content is "11" or "12" or "13").ToArray();
        Assert.Equal(3, amounts.Length);
        Assert.All(amounts, amount => Assert.Equal(window.Transform.WorldScale.X, amount.Transform.WorldScale.X, 0.01));
        Assert.All(amounts.Zip(amounts.Skip(1)), static two => Assert.InRange(Vector2.Distance(PlaceOf(two.First), PlaceOf(two.Second)), 100, 300));
    }

    [Fact]
    public void Nine_prizes_have_left_a_chest_within_three_seconds()
    {
        RewardState.Show(Data(RewardSource.BattleFirst, [.. Enumerable.Repeat(10, 9)]));
        WaitFor<RewardState>();
        GameLoop.Play(1);
        Click();
        GameLoop.Play(5);
        Click();
        Assert.IsType<RewardState>(CoreHub.States.Current);
        GameLoop.Play(3);
        Assert.True(StatesManager.IsSettledIn<MainMenuState>());
    }

    [Theory]
    [InlineData(RewardSource.Regular)]
    [InlineData(RewardSource.LevelCompletion)]
    public void Nothing_to_show_does_not_hold_the_player_up(RewardSource source)
    {
        RewardState.Show(Data(source));
        GameLoop.Play(1);
        WaitFor<MainMenuState>();
    }

    [Fact]
    public void Counters_show_what_the_player_had_until_his_reward_arrives_or_he_leaves()
    {
        var counter = CoreHub.ContextManager.Get<UIMainMenuContext>().GetAllInChildren<Game.World.ParticleTarget>().First(c => c.Type == CurrencyTypeEnum.Hard);
        var before = counter.Value.Value.Value;
        var rewards = new[] { Reward("Hard", 10), Reward("Hard", 5) };
        rewards.Redeem(GenericOperationSource.Unknown);
        var entries = RewardState.MakeEntries(rewards);
        Assert.Equal([(before, before + 10), (before + 10, before + 15)], entries.Select(e => (e.Particles!.InitialTargetValue, e.Particles.FinalTargetValue)));
        RewardState.Show(new(entries, RewardSource.Regular));
        WaitFor<RewardState>();
        Assert.Equal(before, counter.Value.Value.Value);

        CoreHub.States.GoBack();
        WaitFor<MainMenuState>();

        Assert.Equal(before + 15, counter.Value.Value.Value);
    }

    [Theory]
    [InlineData(RewardSource.Regular, 1)]
    [InlineData(RewardSource.BattleFirst, 4)]
    [InlineData(RewardSource.LevelCompletion, 4)]
    public void Who_taps_once_more_does_not_wait_for_his_prizes_to_fly(RewardSource source, int count)
    {
        var purse = CoreHub.Models.Get<CurrencyModel>();
        var rewards = Enumerable.Range(0, count).Select(_ => Reward("Hard", 10)).ToArray();
        rewards.Redeem(GenericOperationSource.Unknown);
        var counter = CoreHub.ContextManager.Get<UIMainMenuContext>().GetAllInChildren<Game.World.ParticleTarget>().First(c => c.Type == CurrencyTypeEnum.Hard);
        RewardState.Show(new(RewardState.MakeEntries(rewards), source));
        WaitFor<RewardState>();
        GameLoop.Play(3);
        Click();
        if (RewardState.GetContextType(CoreHub.States.Get<RewardState>().GetData()) == typeof(UICompositeRewardContext))
        {
            GameLoop.Play(2);
            Click();
        }
        GameLoop.Play(0.4);
        Assert.IsType<RewardState>(CoreHub.States.Current);
        Tap();
        GameLoop.Play(0.4);
        WaitFor<MainMenuState>();
        GameLoop.Play(3);   // what flies arrives all the same
        Assert.Equal(purse.GetBalance(CurrencyTypeEnum.Hard), counter.Value.Value.Value);
        Assert.Empty(Errors);
    }

    [Fact]
    public void What_a_store_confirms_while_a_prize_is_shown_comes_after_it()
    {
        var purse = CoreHub.Models.Get<CurrencyModel>();
        var counter = CoreHub.ContextManager.Get<UIMainMenuContext>().GetAllInChildren<Game.World.ParticleTarget>().First(c => c.Type == CurrencyTypeEnum.Hard);
        for (var i = 1; i <= 2; i++)
        {
            var reward = Reward("Hard", i * 10);
            reward.Redeem(GenericOperationSource.Unknown);
            RewardState.Show(new(RewardState.MakeEntries([reward]), RewardSource.Golden));
            WaitFor<RewardState>();
        }
        for (var i = 1; i <= 2; i++)
        {
            Assert.Equal(i * 10, CoreHub.States.Get<RewardState>().GetData().Entries.Single().Reward.Amount.Value);
            CoreHub.States.GoBack();
            GameLoop.Play(0.5);
        }
        WaitFor<MainMenuState>();
        Assert.Equal(purse.GetBalance(CurrencyTypeEnum.Hard), counter.Value.Value.Value);
    }

    [Fact]
    public void What_waits_to_be_shown_holds_up_neither_a_restart_nor_the_counters_after_it()
    {
        for (var i = 1; i <= 3; i++)
        {
            var reward = Reward("Hard", i * 10);
            reward.Redeem(GenericOperationSource.Unknown);
            RewardState.Show(new(RewardState.MakeEntries([reward]), RewardSource.Golden));
            WaitFor<RewardState>();
        }
        CoreHub.States.RestartGame();
        WaitFor<MainMenuState>();
        var counter = CoreHub.ContextManager.Get<UIMainMenuContext>().GetAllInChildren<Game.World.ParticleTarget>().First(c => c.Type == CurrencyTypeEnum.Hard);
        var purse = CoreHub.Models.Get<CurrencyModel>();
        purse.Add(CurrencyTypeEnum.Hard, 5, GenericOperationSource.Unknown);
        GameLoop.Play(1);
        Assert.Equal(purse.GetBalance(CurrencyTypeEnum.Hard), counter.Value.Value.Value);
        Assert.Empty(Errors);
    }

    [Fact]
    public void What_a_store_confirms_while_the_player_leaves_a_level_is_shown_in_the_menu()
    {
        StartLevel(1, 3);
        WaitForPlay();
        Window<GameSessionContext>().FinishLevel("test", LevelEndReason.UserExit);
        WaitFor<LevelResultState>();
        GameLoop.Play(2);
        Window<UILevelFailedContext>().ExitMenu();
        GameLoop.Play(0.1);   // a blind closes
        RewardState.Show(Data(RewardSource.Golden, 10));
        WaitFor<RewardState>();
    }

    [Fact]
    public void A_level_waits_while_a_reward_is_shown_over_it()
    {
        StartLevel(1, 3);
        WaitForPlay();
        var left = Window<GameSessionContext>().EstimatedTimeInSec;
        RewardState.Show(Data(RewardSource.Golden, 10));
        WaitFor<RewardState>();
        GameLoop.Play(20);
        Click();
        GameLoop.Play(2);
        WaitFor<LevelState>();
        Assert.InRange(Window<GameSessionContext>().EstimatedTimeInSec, left - 4, left);
    }

    [Fact]
    public void A_prize_that_nobody_knows_is_left_out_of_its_chest_and_named_in_the_log()
    {
        var databases = Window<DatabasesContext>();
        databases.BattlepassConfig.ApplyGameConfig(new()
        {
            BattlePassConfigPacket = new() { levels = [new() { common = [new() { reward = "Hard" }, new() { reward = "Unicorn" }, new() { reward = "Soft" }] }] },
        }, databases.CalendarEventsConfig);
        Assert.Equal(["Hard", "Soft"], databases.BattlepassConfig.GetTierInfo(1).GetRewards(false).Select(static reward => reward.Reward!.Alias));
        Assert.Contains("\"Unicorn\"", Assert.Single(Errors));
    }

    [Fact]
    public void Who_has_all_that_can_be_counted_loses_nothing_by_a_present()
    {
        var purse = CoreHub.Models.Get<CurrencyModel>();
        purse.SetBalance(CurrencyTypeEnum.Soft, int.MaxValue - 1, GenericOperationSource.Unknown);
        Reward("Soft", 10).Redeem(GenericOperationSource.Unknown);
        Assert.Equal(int.MaxValue, purse.GetBalance(CurrencyTypeEnum.Soft));
    }

    static void Tap()
    {
        DeviceEvents.Add(new(DeviceEventKind.MouseDown) { Position = new(400, 300) });
        GameLoop.Play(0.05);
        DeviceEvents.Add(new(DeviceEventKind.MouseUp) { Position = new(400, 300) });
    }

    [Theory]
    [InlineData(1, 1)]
    [InlineData(6, 6)]
    [InlineData(7, 5, 2)]     // never one alone
    [InlineData(13, 5, 5, 3)]
    public void Rewards_lie_in_centred_rows(int count, params int[] rows)
    {
        var places = Enumerable.Range(0, count).Select(i => UIOverlayRewardContext.GetPlace(i, count, 6)).GroupBy(static p => p.Y).ToArray();
        Assert.Equal(rows, places.Select(static row => row.Count()));
        Assert.All(places, static row => Assert.Equal(0, row.Sum(static p => p.X), 4));
    }

    [Fact]
    public void What_a_won_level_gives_besides_money_is_shown_in_the_menu()
    {
        var purse = CoreHub.Models.Get<CurrencyModel>();
        var before = purse.GetBalance(CurrencyTypeEnum.Hard);
        StartLevel(1, 1);
        WaitForPlay();
        Window<GameSessionContext>().CompletionRewards!.Add(Reward("Hard", 5));
        Window<GameSessionContext>().FinishLevel("test", LevelEndReason.DebugAction);
        GameLoop.Play(5);
        WaitFor<LevelResultState>();
        Assert.Equal(before + 5, purse.GetBalance(CurrencyTypeEnum.Hard));

        Window<UILevelCompletedContext>().ExitMenu();
        GameLoop.Play(5);
        WaitFor<RewardState>();

        Assert.Equal(5, CoreHub.States.Get<RewardState>().GetData().Entries.Single().Reward.Amount.Value);
    }

    [Fact]
    public void More_room_for_lives_is_there_as_long_as_it_is_switched_on()
    {
        var (player, effect) = (CoreHub.Models.Get<PlayerModel>(), Window<DatabasesContext>().RewardsDB.OfType<MaxLivesRewardEffectConfig>().Single());
        var usual = player.MaxLives.Value;
        effect.Deactivate(GenericOperationSource.Unknown);
        Assert.Equal(usual, player.MaxLives.Value);
        effect.Activate(GenericOperationSource.Unknown);
        effect.Activate(GenericOperationSource.Unknown);
        Assert.Equal(usual + effect.Count, player.MaxLives.Value);
        effect.Deactivate(GenericOperationSource.Unknown);
        Assert.Equal(usual, player.MaxLives.Value);
    }

    [Fact]
    public void The_daily_present_can_be_taken_once_until_the_next_one_comes()
    {
        var purse = CoreHub.Models.Get<CurrencyModel>();
        var config = Window<DatabasesContext>().DailyBonusConfig;
        CoreHub.Models.Get<ProgressModel>().SetLevelCompleted(new(1, 2), true);
        CoreHub.States.SetStateData<MainMenuState>(null);
        StartLevel(1, 3);
        CoreHub.States.SwitchToMainMenu();
        WaitFor<MainMenuState>();
        var present = Window<UIMainMenuContext>().GetInChildren<DailyBonusWidget>()!;
        var before = purse.GetBalance(config.Currency);
        var promised = present.GetAllInChildren<Text>().Single(static text => text.Content.StartsWith('+')).Content;

        present.Get<Button>()!.Clicked.Invoke();
        present.Get<Button>()!.Clicked.Invoke();
        Assert.Equal(promised, $"+{purse.GetBalance(config.Currency) - before}");
        Assert.Equal(config.CooldownInSeconds, CoreHub.Models.Get<DailyBonusModel>().SecondsLeft);
    }
}
