using System.Linq;
using Engine;
using Game.Boosts;
using Game.Config;
using Game.Level;
using Game.Models;
using Game.Startup;
using Game.Ui;
using Game.World;
using SVCore;

namespace Game.Tests.Progression;

public sealed class BoostEffectTests : StartedGameTest
{
    [Fact]
    public void Time_stands_still_while_a_boost_is_shown_and_then_it_works()
    {
        var boosts = CoreHub.Models.Get<BoostsModel>();
        boosts.SetCount(BoostTypeEnum.UniversalDish, 1, GenericOperationSource.Unknown);
        StartLevel(1, 36);
        WaitForPlay();
        var hands = Window<GameSessionContext>().AgentManager.WaiterHands!;
        using var open = Window<BoostsContext>().ForceUnlocked(BoostTypeEnum.UniversalDish);
        Assert.True(Window<BoostsContext>().UseBoost(new(BoostTypeEnum.UniversalDish, IsFree: false)));
        GameLoop.Play(0.3);
        Assert.Equal((0f, 0, 0), (Time.Scale, boosts.GetState(BoostTypeEnum.UniversalDish).Left, hands.Items.Count));
        GameLoop.Play(4);
        Assert.Equal((1f, 1), (Time.Scale, hands.Items.Count));
        Assert.Empty(Errors);
    }

    /// <summary>In level 1-14, with only the boosts that he is given here, and with somebody who waits.</summary>
    static BoostsModel Play(BoostTypeEnum boost, int count)
    {
        CoreHub.Models.Get<ProgressModel>().SetLevelCompleted(new(1, 13), true);
        CoreHub.Models.Get<BoostsModel>().SetCount(boost, count, GenericOperationSource.Unknown);
        CoreHub.Models.Get<CurrencyModel>().SetBalance(CurrencyTypeEnum.Soft, 1000, GenericOperationSource.Unknown);
        StartLevel(1, 14);
        WaitForPlay();
        WaitForWork(boost);
        return CoreHub.Models.Get<BoostsModel>();
    }

    static void Tap(BoostTypeEnum boost) => Window<UIHUDTopbarContext>().Boosts.First(one => one.BoostType == boost).View!.Get<Button>()!.Clicked.Invoke();

    static void WaitForWork(BoostTypeEnum boost)
    {
        for (var i = 0; i < 100 && !Window<BoostsContext>().HasWork(boost); i++)
            GameLoop.Play(0.5);
        Assert.True(Window<BoostsContext>().HasWork(boost));
    }

    [Theory]
    [InlineData(BoostTypeEnum.InstantCleanup), InlineData(BoostTypeEnum.RefillPatience), InlineData(BoostTypeEnum.FreezeClients)]
    public void A_boost_that_would_change_nothing_is_kept(BoostTypeEnum boost)
    {
        var boosts = CoreHub.Models.Get<BoostsModel>();
        CoreHub.Models.Get<ProgressModel>().SetLevelCompleted(new(1, 39), true);
        boosts.SetCount(boost, 1, GenericOperationSource.Unknown);
        StartLevel(1, 40);
        WaitForPlay();
        Window<GameSessionContext>().Clients!.Restart(Window<GameSessionContext>().Clients!.Sequence);   // the first guest is still on his way
        Tap(boost);
        GameLoop.Play(0.3);
        Assert.Equal((1, false), (boosts.GetState(boost).Left, Window<UIBoostEffects>().IsPlaying));
        if (boost == BoostTypeEnum.InstantCleanup)
            return;   // nobody serves here, and no table gets dirty
        WaitForWork(boost);
        Tap(boost);
        GameLoop.Play(0.3);
        Assert.Equal((0, true), (boosts.GetState(boost).Left, Window<UIBoostEffects>().IsPlaying));
    }

    [Fact]
    public void A_second_chance_shows_the_boost_that_it_brings()
    {
        Play(BoostTypeEnum.RefillPatience, 0);
        Window<GameSessionContext>().FinishLevel(nameof(LevelConstraintConfig.Constraints.MissOrderNotAllowed), LevelEndReason.ConstraintFailed);
        WaitFor<SecondChanceState>();
        PlayUntil(static () => Window<UILevelSecondChanceContext>().IsActivated, seconds: 0.1);
        Window<UILevelSecondChanceContext>().UseSecondChance();
        GameLoop.Play(0.3);
        Assert.True(Window<UIBoostEffects>().IsPlaying);
        WaitFor<LevelState>();
        GameLoop.Play(4);
        Assert.Equal((1f, false, SessionState.Play), (Time.Scale, Window<UIBoostEffects>().IsPlaying, Window<GameSessionContext>().State));
        Assert.Empty(Errors);
    }

    [Fact]
    public void While_a_boost_is_shown_taps_and_keys_wait_and_nothing_is_taken_twice()
    {
        var boosts = Play(BoostTypeEnum.RefillPatience, 3);
        Tap(BoostTypeEnum.RefillPatience);
        GameLoop.Play(0.2);
        InputLockFilter.Reset();   // the lesson that asked for it is over
        GameLoop.Play(0.1);
        Press(Key.Escape);
        GameLoop.Play(0.2);
        Assert.IsType<LevelState>(CoreHub.States.Current);
        GameLoop.Play(4);
        Assert.Equal(2, boosts.GetState(BoostTypeEnum.RefillPatience).Left);
        Press(Key.Escape);
        WaitFor<PauseState>();
    }

    [Fact]
    public void Who_looks_elsewhere_while_a_boost_is_shown_finds_the_level_paused()
    {
        Play(BoostTypeEnum.RefillPatience, 1);
        Tap(BoostTypeEnum.RefillPatience);
        GameLoop.Play(0.3);
        App.RaiseFocus(false);
        GameLoop.Play(4);
        WaitFor<PauseState>();
    }

    [Fact]
    public void A_dish_for_which_no_hand_is_left_comes_back()
    {
        var boosts = CoreHub.Models.Get<BoostsModel>();
        boosts.SetCount(BoostTypeEnum.UniversalDish, 1, GenericOperationSource.Unknown);
        StartLevel(1, 36);
        WaitForPlay();
        var (hands, dish) = (Window<GameSessionContext>().AgentManager.WaiterHands!, Window<RestaurantContext>().Config!.ItemsDB.First());
        using var open = Window<BoostsContext>().ForceUnlocked(BoostTypeEnum.UniversalDish);
        Assert.True(Window<BoostsContext>().UseBoost(new(BoostTypeEnum.UniversalDish, IsFree: false)));
        Assert.True(hands.TryAdd(dish) && hands.TryAdd(dish));
        GameLoop.Play(4);
        Assert.Equal(1, boosts.GetState(BoostTypeEnum.UniversalDish).Left);
    }

    [Fact]
    public void A_clock_that_is_set_back_keeps_no_boost_away()
    {
        var boosts = CoreHub.Models.Get<BoostsModel>();
        boosts.SetCooldown(BoostTypeEnum.FreezeClients, 3, GenericOperationSource.Unknown);
        Assert.True(boosts.GetState(BoostTypeEnum.FreezeClients).IsInCooldown);
        Calendar.Start -= TimeSpan.FromDays(1);
        Assert.False(boosts.GetState(BoostTypeEnum.FreezeClients).IsInCooldown);
    }

    [Fact]
    public void The_door_rings_once_however_often_guests_are_called_meanwhile()
    {
        var room = Window<RestaurantContext>().View!.GetInChildren<InviteClientBoostFx>()!;
        var (call, joy) = (room.Particles, room.EffectParticles.Single());
        StartState.Running!.Events.OnExtraClientRequest.Invoke(new(3));
        GameLoop.Play(1);
        StartState.Running.Events.OnExtraClientRequest.Invoke(new(3));
        GameLoop.Play(0.1);
        Assert.True(call.ParticleCount > 0);
        GameLoop.Play(1.1);
        Assert.Equal(0, joy.ParticleCount);
        GameLoop.Play(0.3);
        Assert.True(joy.ParticleCount > 0);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_leaves_while_a_boost_is_shown_finds_the_next_level_as_usual(bool restarts)
    {
        Play(BoostTypeEnum.RefillPatience, 1);
        Tap(BoostTypeEnum.RefillPatience);
        Assert.True(Window<BoostsContext>().UseBoost(new(BoostTypeEnum.FreezeClients, IsFree: true)));
        GameLoop.Play(0.3);
        if (restarts)
            CoreHub.States.Get<LevelState>().Restart();
        else
            CoreHub.States.SwitchToMainMenu();
        GameLoop.Play(0.5);
        if (!restarts)
        {
            WaitFor<MainMenuState>();
            StartLevel(1, 14);
        }
        WaitForPlay();
        Assert.Equal((1f, false, false), (Time.Scale, Window<UIBoostEffects>().IsPlaying, InputLockFilter.IsExclusive));
        Assert.False(Window<GameSessionContext>().GameplayEffects!.IsActive(FreezeKind.Freeze));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_boost_opens_when_the_level_before_its_own_is_won()
    {
        var (boosts, progress) = (Window<BoostsContext>(), CoreHub.Models.Get<ProgressModel>());
        var opens = boosts.GetBoostLockInfo(BoostTypeEnum.FreezeClients);
        foreach (var level in (int[])[opens.Level - 1, opens.Level, opens.Level + 1])
        {
            progress.SetLevelCompleted(new(opens.Restaurant, level - 1), true);
            Assert.Equal(level >= opens.Level, boosts.IsOpenIn(progress.Current.Value, BoostTypeEnum.FreezeClients));
            Assert.Equal(level >= opens.Level, CoreHub.Models.Get<BoostsModel>().GetState(BoostTypeEnum.FreezeClients).IsUnlocked);
        }
    }

    [Fact]
    public void An_offer_that_nobody_can_make_closes_by_itself()
    {
        var answers = new List<bool>();
        CoreHub.States.Open<ExtraBoostsState>(new ExtraBoostsState.OfferData(pauseGame: true, BoostTypeEnum.InviteClients, answers.Add));
        GameLoop.Play(0.5);
        WaitFor<MainMenuState>();
        Assert.Equal([false], answers);
        Assert.Equal(1f, Time.Scale);
    }
}
