using System.Linq;
using Binding;
using DevTools;
using Engine;
using Game.Boosts;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.Models;
using Game.Shop;
using Game.Startup;
using Game.Ui;
using SVCore;

namespace Game.Tests.Level;

/// <summary>From the first word about a level to its result, in the whole game.</summary>
public sealed class LevelFlowTests : GameTest
{
    public LevelFlowTests()
    {
        GameProgram.StartWithoutLessons();
        PlayUntil(static () => StatesManager.IsSettled);
        Player.SetPlanOfferShows(1);   // he has seen it
    }

    static CurrencyModel Purse => CoreHub.Models.Get<CurrencyModel>();

    static PlayerModel Player => CoreHub.Models.Get<PlayerModel>();

    static ProgressModel Progress => CoreHub.Models.Get<ProgressModel>();

    static GameSessionContext Session => CoreHub.ContextManager.Get<GameSessionContext>();

    [Fact]
    public void The_first_guest_waits_until_the_player_has_read_what_the_level_wants()
    {
        Open(1);
        GameLoop.Play(3);
        Assert.NotEqual(SessionState.Play, Session.State);
        CoreHub.ContextManager.Get<UILevelIntroMessageContext>().Skip();
        GameLoop.Play(2);
        Assert.Equal(SessionState.Play, Session.State);
        Assert.InRange(Session.EstimatedTimeInSec, 290, 299.9);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_level_that_is_paused_in_its_first_frame_still_begins()
    {
        CoreHub.States.Open<LevelState>(new LevelState.StartData(1, 1));
        for (var frames = 0; frames < 1800 && CoreHub.States is not { Current: LevelState, IsBusy: false }; frames++)
            GameLoop.Tick(1 / 60.0);
        CoreHub.States.Open<PauseState>();
        PlayUntil(static () => CoreHub.States is { Current: PauseState, IsBusy: false });
        CoreHub.ContextManager.Get<UIPauseContext>().Back();
        PlayUntil(static () => Session.State == SessionState.Play);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_won_level_pays_and_opens_the_next_one()
    {
        Begin(1);
        Assert.Equal(1, Progress.LevelAttempts);
        End(LevelEndReason.DebugAction);
        PlayUntil(static () => CoreHub.States.Current is LevelResultState);
        var result = CoreHub.States.Get<LevelResultState>().Data;
        Assert.True(result.IsCompleted);
        Assert.Equal(new LevelId(1, 2), Progress.Current.Value);
        Assert.Equal(0, Progress.LevelAttempts);
        Assert.True(result.Earnings.SoftRewards.Total > 0);
        Assert.Equal(result.Earnings.SoftRewards.Total, Purse.GetBalance(CurrencyTypeEnum.Soft));
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_rows_of_each_won_level_come_one_after_the_other_and_are_there_when_the_player_can_go_on()
    {
        for (var level = 1; level <= 2; level++)
        {
            Begin(level);
            End(LevelEndReason.DebugAction);
            PlayUntil(static () => CoreHub.States.Current is LevelResultState);
            var counts = new List<int>();
            for (var frames = 0; frames < 600 && CoreHub.States is not { Current: LevelResultState, IsBusy: false }; frames++)
            {
                GameLoop.Tick(1 / 60.0);
                if (CoreHub.ContextManager.Get<UILevelCompletedContext>() is { IsActivated: true } window)
                    counts.Add(window.GetAllInChildren<CommonListElement>().Count(static row => row.Get<CanvasGroup>()!.Alpha == 1));
            }
            Assert.Equal([0, 1, 2, 3, 4], counts.Distinct());   // a newcomer knows four of them
        }
        Assert.Empty(Errors);
    }

    /// <summary>Where a level offers coins for an advertisement, they are paid once.</summary>
    [Fact]
    public void Coins_for_an_advertisement_come_on_top_of_what_a_level_has_paid()
    {
        Begin(1);
        End(LevelEndReason.DebugAction);
        PlayUntil(static () => CoreHub.States.Current is LevelResultState);
        CoreHub.States.Get<LevelResultState>().Data.ExtraCoins = 40;
        PlayUntil(static () => CoreHub.States is { Current: LevelResultState, IsBusy: false } && CoreHub.ContextManager.Get<UILevelCompletedContext>().IsActivated);
        GameLoop.Play(6);   // until an advertisement is there
        var coins = Purse.GetBalance(CurrencyTypeEnum.Soft);
        for (var i = 0; i < 2; i++)
        {
            CoreHub.ContextManager.Get<UILevelCompletedContext>().OnClickExtraCoinsForAd();
            GameLoop.Play(12);
            Assert.Equal(coins + 40, Purse.GetBalance(CurrencyTypeEnum.Soft));
        }
        Assert.Equal(coins + 40, CoreHub.States.Get<LevelResultState>().Data.Earnings.SoftRewards.Total);
        Assert.Empty(Errors);
    }

    [Fact]
    public void After_the_last_level_of_a_restaurant_the_planet_leads_into_the_next_one()
    {
        var last = CoreHub.ContextManager.Get<Game.Config.JSONDatabasesContext>().LevelsJDB.GetLevelsInRestaurant(1);
        Progress.SetLevelCompleted(new(1, last - 1), true);
        Begin(last);
        End(LevelEndReason.DebugAction);
        PlayUntil(static () => CoreHub.States is { Current: LevelResultState, IsBusy: false } && CoreHub.ContextManager.Get<UILevelCompletedContext>().IsActivated);
        CoreHub.ContextManager.Get<UILevelCompletedContext>().ExitMenu();
        PlayUntil(static () => CoreHub.States.Current is Game.Ui.RestaurantsPreviewState);
        PlayUntil(static () => CoreHub.States is { Current: MainMenuState, IsBusy: false });
        Assert.Equal(2, CoreHub.ContextManager.Get<Game.World.RestaurantContext>().Number);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Every_restaurant_has_its_own_music_and_its_own_air()
    {
        foreach (var (restaurant, music, air) in ((int, string, string)[])[(1, "Level", "Cafe"), (4, "Level/Bakery", "Bakery")])
        {
            Begin(1, restaurant);
            GameLoop.Play(2);
            Assert.Equal([$"event:/Music/{music}", $"event:/Room/{air}"],
                SoundSystem.EventPaths.Where(static path => path.StartsWith("event:/Music") || path.StartsWith("event:/Room")).Where(static path => SoundSystem.CountPlaying(path) > 0).Order());
            CoreHub.States.Switch<MainMenuState>();
            PlayUntil(static () => CoreHub.States is { Current: MainMenuState, IsBusy: false });
        }
    }

    [Theory]
    [InlineData(1, 2, 5)]
    [InlineData(1, 3, 4)]
    public void From_the_third_level_on_a_lost_one_costs_a_life(int restaurant, int level, int livesLeft)
    {
        Begin(level, restaurant);
        End(LevelEndReason.RunOutMainTime);
        PlayUntil(IsOffered);
        CoreHub.ContextManager.Get<UILevelSecondChanceContext>().Close();
        PlayUntil(static () => CoreHub.States.Current is LevelResultState);
        Assert.False(CoreHub.States.Get<LevelResultState>().Data.IsCompleted);
        Assert.Equal(livesLeft, Player.Lives.Value);
        Assert.Equal(0, Purse.GetBalance(CurrencyTypeEnum.Soft));
        Assert.Equal(LevelId.First, Progress.Current.Value);
    }

    [Fact]
    public void A_coupon_buys_a_second_chance_before_any_coins_do()
    {
        Purse.SetBalance(CurrencyTypeEnum.Soft, 1000, GenericOperationSource.Unknown);
        Purse.SetBalance(CurrencyTypeEnum.SecondChanceTicket, 1, GenericOperationSource.Unknown);
        Begin(1);
        var session = Session.CurrentSessionId;
        for (var coinsLeft = 1000; coinsLeft >= 970; coinsLeft -= 30)
        {
            End(LevelEndReason.RunOutMainTime);
            PlayUntil(IsOffered);
            CoreHub.ContextManager.Get<UILevelSecondChanceContext>().UseSecondChance();
            PlayUntil(static () => CoreHub.States.Current is LevelState);
            Assert.Equal((0, coinsLeft), (Purse.GetBalance(CurrencyTypeEnum.SecondChanceTicket), Purse.GetBalance(CurrencyTypeEnum.Soft)));
        }
        GameLoop.Play(1);
        Assert.Equal(2, CoreHub.Models.Get<ShopModel>().PurchaseCount);
        Assert.Equal((session, 180.0), (Session.CurrentSessionId, Session.LevelBonusTime));
        Assert.False(Session.IsLevelCompleted);
        Assert.Equal(1, Time.Scale);
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_room_shows_its_dismay_before_a_window_covers_it()
    {
        Begin(2);
        var left = Session.EstimatedTimeInSec;
        End(LevelEndReason.RunOutMainTime);
        CoreHub.TimeTools.PauseModel(false);   // as a lesson does that ends with the level
        GameLoop.Play(1.5);
        Assert.Equal((typeof(LevelState), false), (CoreHub.States.Current!.GetType(), CoreHub.Input.InputEnabled));
        Assert.Equal(left, Session.EstimatedTimeInSec, 0.1);
        GameLoop.Play(1);
        Assert.Equal((typeof(LevelFailedWarningState), true), (CoreHub.States.Current!.GetType(), CoreHub.Input.InputEnabled));
        PlayUntil(IsOffered);
        CoreHub.ContextManager.Get<UILevelSecondChanceContext>().Close();
        PlayUntil(static () => CoreHub.States is { Current: LevelResultState, IsBusy: false });
        Assert.False(CoreHub.TimeTools.IsModelPaused);
    }

    /// <summary>
    /// More time alone is worth nothing when the last guest only complains and goes, or has a table and orders nothing more. But whoever
    /// has reached the goal wins with it.
    /// </summary>
    [Theory]
    [InlineData(5, false), InlineData(5, true), InlineData(0, false)]
    public void Guests_come_with_a_second_chance_when_the_last_one_has_broken_a_rule(int goal, bool hasTable)
    {
        Purse.SetBalance(CurrencyTypeEnum.Soft, 1000, GenericOperationSource.Unknown);
        var level = (Game.Config.LevelJConfig.IWriteAccess)LevelState.ResolveLevelConfig(new(1, 4))!;
        level.ConstraintsConfig = new([Game.Config.LevelConstraintConfig.Constraints.MissOrderNotAllowed]);
        level.TargetConfig = new(Game.Config.LevelTargetConfig.Targets.Guests, goal);
        Begin(4);
        var onlyOne = new Game.Config.ClientSequenceJConfig.DerandomizedSequence();
        onlyOne.Nodes.Add(Session.Clients!.Sequence.Nodes.First(static guest => guest.Trait.Orders.Length > 0));
        Session.Clients.Restart(onlyOne);
        using var next = new NextTap(Session.Session!);
        for (var seconds = 0; seconds < 150 && CoreHub.States.Current is LevelState; seconds++)
        {
            if (hasTable)
                next.ForAdministrator()?.ShownView?.CastBegin(0, 0, 0);
            GameLoop.Play(1);   // nobody brings him anything
        }
        PlayUntil(IsOffered);
        CoreHub.ContextManager.Get<UILevelSecondChanceContext>().UseSecondChance();
        PlayUntil(static () => Session.EstimatedClients > 0 || Session.IsLevelCompleted);
        PlayUntil(static () => Session.EstimatedClients == 0);
        Assert.Equal(goal == 0, Session.IsLevelCompleted);
        Assert.Empty(Errors);
    }

    /// <summary>Only who has reached the goal hears that guests were still there, and only he is sent no others.</summary>
    [Theory]
    [InlineData(0, "still here", "when the last guest is served"), InlineData(50, "Time is up!", "the level is lost")]
    public void Who_runs_out_of_time_is_told_what_was_missing(int goal, string told, string offered)
    {
        ((Game.Config.LevelJConfig.IWriteAccess)LevelState.ResolveLevelConfig(new(1, 2))!).TargetConfig = new(Game.Config.LevelTargetConfig.Targets.Guests, goal);
        Begin(2);
        End(LevelEndReason.RunOutMainTime);
        PlayUntil(static () => CoreHub.States is { Current: LevelFailedWarningState, IsBusy: false });
        Expect<UILevelFailedWarningContext>(told);
        PlayUntil(IsOffered);
        Expect<UILevelSecondChanceContext>(offered);
        var words = CoreHub.ContextManager.Get<UILevelSecondChanceContext>().SceneObject.GetAllInChildren<Text>();
        Assert.Equal(goal > 0, words.Exists(static text => text.Content.Contains("guests come in")));
        CoreHub.ContextManager.Get<UILevelSecondChanceContext>().Close();
        PlayUntil(static () => CoreHub.States is { Current: LevelResultState, IsBusy: false });
        Expect<UILevelFailedContext>(told);

        static void Expect<T>(string words) where T : BaseContext =>
            Assert.Contains(CoreHub.ContextManager.Get<T>().SceneObject.GetAllInChildren<Text>(), text => text.Content.Contains(words));
    }

    /// <summary>New guests would let a slow hand run out of time again and again.</summary>
    [Fact]
    public void Whoever_has_reached_the_goal_wins_with_a_second_chance_when_the_last_guest_has_gone()
    {
        Purse.SetBalance(CurrencyTypeEnum.Soft, 30, GenericOperationSource.Unknown);
        ((Game.Config.LevelJConfig.IWriteAccess)LevelState.ResolveLevelConfig(new(1, 2))!).TargetConfig = new(Game.Config.LevelTargetConfig.Targets.Guests, 0);
        Begin(2);
        End(LevelEndReason.RunOutMainTime);
        PlayUntil(IsOffered);
        CoreHub.ContextManager.Get<UILevelSecondChanceContext>().UseSecondChance();
        GameLoop.Play(85);
        PlayUntil(static () => CoreHub.States.Current is LevelResultState);
        var result = CoreHub.States.Get<LevelResultState>().Data;
        Assert.Equal((Session.Clients!.Sequence.Nodes.Count, true), (result.Stats.SpawnedClients, result.IsCompleted));
    }

    /// <summary>Only what he has or can pay is named, and nothing twice before all has been said.</summary>
    [Theory]
    [InlineData(2, 500, false, "the last guest", "A second chance costs 30")]   // nobody orders anything yet
    [InlineData(5, 500, false, "two things", "A second chance costs 30", "Cleaning Cart: cleans 0.7")]
    [InlineData(5, 500, true, "two things", "In your pocket: Running Shoes.", "A second chance costs 30", "Cleaning Cart")]
    [InlineData(5, 40, false, "two things", "A second chance costs 30", "two things", "A second chance costs 30")]
    [InlineData(5, 20, true, "two things", "In your pocket: Running Shoes.", "A film in the shop brings 30 coins.", "two things")]
    [InlineData(5, 0, false, "two things", "A film in the shop brings 30 coins.", "two things")]
    public void Who_loses_a_level_again_is_told_something_new(int level, int coins, bool hasBoost, params string[] told)
    {
        var boosts = CoreHub.ContextManager.Get<BoostsContext>();
        using var unlocked = hasBoost ? boosts.ForceUnlocked(BoostTypeEnum.IncreaseVelocity) : null;
        boosts.SetBoostCount(BoostTypeEnum.IncreaseVelocity, 1);
        Purse.SetBalance(CurrencyTypeEnum.Soft, coins, GenericOperationSource.Unknown);
        foreach (var words in told)
        {
            Begin(level);
            End(LevelEndReason.RunOutMainTime);
            PlayUntil(IsOffered);
            CoreHub.ContextManager.Get<UILevelSecondChanceContext>().Close();
            PlayUntil(static () => CoreHub.States is { Current: LevelResultState, IsBusy: false });
            var texts = CoreHub.ContextManager.Get<UILevelFailedContext>().SceneObject.GetAllInChildren<Text>();
            Assert.Contains(texts, text => text.Content.Contains(words));
        }
    }

    [Theory]
    [InlineData(false), InlineData(true)]
    public void Who_is_away_when_a_level_begins_or_whose_controller_is_gone_finds_it_paused(bool isController)
    {
        if (!isController)
        {
            CoreHub.States.Open<LevelState>(new LevelState.StartData(1, 3));
            App.RaiseFocus(false);
        }
        else
        {
            Open(3);
            DeviceEvents.Add(new(DeviceEventKind.ButtonDown) { Button = ControllerButton.West, Code = 7 });
            GameLoop.Play(0.1);
            DeviceEvents.Add(new(DeviceEventKind.ControllerRemoved) { Code = 7 });
        }
        PlayUntil(static () => CoreHub.States is { Current: PauseState, IsBusy: false });
        GameLoop.Play(10);
        App.RaiseFocus(true);
        CoreHub.ContextManager.Get<UIPauseContext>().Back();
        GameLoop.Play(1);
        Assert.True(CoreHub.ContextManager.Get<UILevelIntroMessageContext>().IsActivated);   // the goal has waited for him
        PlayUntil(static () => Session.State == SessionState.Play);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_leaves_a_level_is_offered_nothing()
    {
        Begin(1);
        End(LevelEndReason.UserExit);
        PlayUntil(static () => CoreHub.States.Current is LevelResultState or SecondChanceState or LevelFailedWarningState);
        Assert.IsType<LevelResultState>(CoreHub.States.Current);
    }

    [Fact]
    public void A_level_begun_again_is_another_one()
    {
        Begin(1);
        var first = Session.CurrentSessionId;
        var waiter = Session.AgentManager.GetAgentView(AgentType.Waiter)!.Transform;
        var place = waiter.Position;
        Session.AgentManager.PlaceAgent(AgentType.Waiter, new(Vector3.Zero, FacingSide.Left));
        Assert.NotEqual(place, waiter.Position);
        LevelRestart.AtOnce();
        PlayUntil(() => Session.CurrentSessionId > first && !CoreHub.States.IsBusy);
        Assert.Equal(place, waiter.Position);
        Assert.Equal(2, Progress.LevelAttempts);
        Assert.IsType<LevelState>(CoreHub.States.Current);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Time_that_runs_out_while_the_pause_opens_still_ends_the_level()
    {
        Begin(1);
        CoreHub.States.Open<PauseState>();
        End(LevelEndReason.RunOutMainTime);
        PlayUntil(IsOffered);
        CoreHub.ContextManager.Get<UILevelSecondChanceContext>().Close();
        PlayUntil(static () => CoreHub.States is { Current: LevelResultState, IsBusy: false });
        Assert.Empty(Errors);
    }

    [Fact]
    public void Pause_asked_for_as_the_level_ends_does_not_lose_the_end()
    {
        Begin(1);
        End(LevelEndReason.RunOutMainTime);
        CoreHub.States.Open<PauseState>();
        PlayUntil(static () => CoreHub.States is { Current: PauseState, IsBusy: false });
        CoreHub.ContextManager.Get<UIPauseContext>().Back();
        PlayUntil(IsOffered);
        CoreHub.ContextManager.Get<UILevelSecondChanceContext>().Close();
        PlayUntil(static () => CoreHub.States is { Current: LevelResultState, IsBusy: false });
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_goes_home_before_the_level_has_begun_finds_the_menu_and_another_level()
    {
        Open(3);
        CoreHub.States.Open<PauseState>();
        PlayUntil(static () => CoreHub.States is { Current: PauseState, IsBusy: false });
        CoreHub.ContextManager.Get<UIPauseContext>().ExitMenu();
        PlayUntil(static () => CoreHub.States is { Current: CustomDialogState, IsBusy: false });
        CoreHub.States.Get<CustomDialogState>().Data.Options[1].Callback!();   // it costs a life
        PlayUntil(static () => CoreHub.States is { Current: LevelResultState, IsBusy: false });
        CoreHub.ContextManager.Get<UILevelFailedContext>().ExitMenu();
        PlayUntil(static () => CoreHub.States is { Current: MainMenuState, IsBusy: false });
        Assert.Equal(1, Time.Scale);
        Begin(1);
        GameLoop.Play(5);
        Assert.NotNull(Session.Clients!.FirstClient);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_wants_to_begin_anew_after_the_cheers_keeps_his_victory()
    {
        ((Game.Config.LevelJConfig.IWriteAccess)LevelState.ResolveLevelConfig(new(1, 2))!).TargetConfig = new(Game.Config.LevelTargetConfig.Targets.Guests, 0);
        Begin(2);
        Session.Clients!.Restart(new());   // nobody is left
        PlayUntil(static () => Session.Session!.IsWon);
        CoreHub.States.Open<PauseState>();
        PlayUntil(static () => CoreHub.States is { Current: PauseState, IsBusy: false });
        CoreHub.ContextManager.Get<UIPauseContext>().Restart();
        PlayUntil(static () => CoreHub.States is { Current: LevelResultState, IsBusy: false });
        Assert.True(CoreHub.States.Get<LevelResultState>().Data.IsCompleted);
        Assert.Equal(new LevelId(1, 3), Progress.Current.Value);
        Assert.Empty(Errors);
    }

    /// <summary>A level that somebody has built for a try is no defeat of the player.</summary>
    [Theory]
    [InlineData(false, LevelEndReason.UserExit)]
    [InlineData(true, LevelEndReason.SystemFallback)]
    public void Who_leaves_a_level_says_why(bool isTry, LevelEndReason reason)
    {
        var level = LevelState.ResolveLevelConfig(new(1, 2))!;
        CoreHub.States.Open<LevelState>(isTry ? new LevelState.StartData(level, "try") : new LevelState.StartData(level.Number));
        PlayUntil(static () => CoreHub.States is { Current: LevelState, IsBusy: false });
        LevelEndReason? told = null;
        CoreHub.States.Get<StartState>().Events.OnLevelCompleted.AddListener(result => { told = result.Reason; });
        CoreHub.States.Open<PauseState>();
        PlayUntil(static () => CoreHub.States is { Current: PauseState, IsBusy: false });
        CoreHub.ContextManager.Get<UIPauseContext>().ExitMenu();
        PlayUntil(static () => CoreHub.States is { Current: LevelResultState or MainMenuState, IsBusy: false });
        Assert.Equal(reason, told);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_level_that_was_changed_while_the_menu_was_open_is_played_as_it_is_now()
    {
        var (old, changed) = (LevelState.ResolveLevelConfig(LevelId.First)!, new Game.Config.LevelJConfig { Duration = 77 });
        Game.Config.LevelJConfig.IWriteAccess write = changed;
        (write.Number, write.SequenceConfig, write.TargetConfig, write.ConstraintsConfig) = (old.Number, old.SequenceConfig, old.TargetConfig, old.ConstraintsConfig);
        CoreHub.States.Open<LevelState>(new LevelState.StartData(changed, "changed"));
        PlayUntil(static () => CoreHub.States is { Current: LevelState, IsBusy: false });
        Assert.Same(changed, Session.LevelConfig);
    }

    [Fact]
    public void A_boost_that_is_used_up_can_be_bought_in_the_briefing()
    {
        Purse.SetBalance(CurrencyTypeEnum.Soft, 100_000, GenericOperationSource.Unknown);
        CoreHub.States.Open<BriefingState>();
        PlayUntil(IsBriefing);
        var boosts = CoreHub.ContextManager.Get<UILevelBriefingContext>().Boosts;
        var (missing, other) = (boosts[0], boosts[1]);
        var stock = CoreHub.Models.Get<Game.Models.BoostsModel>();
        foreach (var (boost, count) in ((UILevelBriefingContext.BoostElement, int)[])[(missing, 0), (other, 1)])
        {
            stock.SetUnlocked(boost.BoostType, true);
            stock.SetCount(boost.BoostType, count, GenericOperationSource.Unknown);
        }
        other.ClickFromUI();
        missing.ClickFromUI();
        PlayUntil(static () => CoreHub.States is { Current: ExtraBoostsState, IsBusy: false });
        CoreHub.ContextManager.Get<UIExtraBoostsContext>().Purchase();
        PlayUntil(IsBriefing);
        Assert.True(missing.IsSelected.Value && other.IsSelected.Value);
        Assert.Equal(3, missing.Count.Value);
        Assert.Empty(Errors);

        static bool IsBriefing() => CoreHub.States is { Current: BriefingState, IsBusy: false } && CoreHub.ContextManager.Get<UILevelBriefingContext>().IsActivated;
    }

    [Fact]
    public void A_level_to_which_nobody_comes_leaves_the_menu_alone()
    {
        var level = (Game.Config.LevelJConfig.IWriteAccess)LevelState.ResolveLevelConfig(new(1, 2))!;
        level.SequenceConfig = new();
        Begin(1);
        End(LevelEndReason.DebugAction);
        PlayUntil(static () => CoreHub.States is { Current: LevelResultState, IsBusy: false });
        CoreHub.ContextManager.Get<UILevelCompletedContext>().ExitMenu();
        PlayUntil(static () => CoreHub.States is { Current: MainMenuState, IsBusy: false });
        GameLoop.Play(10);
        Assert.IsNotType<SecondChanceState>(CoreHub.States.Current);
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData("null"), InlineData("[]"), InlineData("[['nobody', 1, 2, false, 0, 0, 0, 0, 0, 0]]")]
    public void A_level_to_which_nobody_can_come_is_not_begun_and_the_log_names_it(string guests)
    {
        var level = (Game.Config.LevelJConfig.IWriteAccess)LevelState.ResolveLevelConfig(new(1, 2))!;
        level.SequenceConfig = Newtonsoft.Json.JsonConvert.DeserializeObject<Game.Config.LevelJConfig>($"{{ clients: {guests} }}")!.SequenceConfig;
        CoreHub.States.Open<LevelState>(new LevelState.StartData(1, 2));
        PlayUntil(() => Errors.Any() && CoreHub.States is { Current: MainMenuState, IsBusy: false });
        Assert.Contains("Have no 1-2 data", Assert.Single(Errors));
    }

    static void Open(int level, int restaurant = 1)
    {
        CoreHub.States.Open<LevelState>(new LevelState.StartData(restaurant, level));
        PlayUntil(static () => CoreHub.States.Current is LevelState && !CoreHub.States.IsBusy);
    }

    static void Begin(int level, int restaurant = 1)
    {
        Open(level, restaurant);
        PlayUntil(static () => CoreHub.ContextManager.Get<UILevelIntroMessageContext>().IsActivated);
        CoreHub.ContextManager.Get<UILevelIntroMessageContext>().Skip();
        PlayUntil(static () => Session.State == SessionState.Play);
    }

    static bool IsOffered() => CoreHub.States is { Current: SecondChanceState, IsBusy: false } && CoreHub.ContextManager.Get<UILevelSecondChanceContext>().IsActivated;

    static void End(LevelEndReason reason) => Session.FinishLevel("test", reason);

    static void PlayUntil(Func<bool> isSo)
    {
        for (var seconds = 0.0; seconds < 30 && !isSo(); seconds += 0.1)
            GameLoop.Play(0.1);
        Assert.True(isSo(), $"It never happened; the game is in {CoreHub.States?.Current?.GetType().Name}.");
    }
}
