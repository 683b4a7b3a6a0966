using System.Linq;
using Engine;
using Game.Config;
using Game.Events;
using Game.Models;
using Game.Progression;
using Game.Startup;
using SVCore;

namespace Game.Tests.Events;

/// <summary>The season menu as the player's record knows it: one season a month, from level 1-9 on.</summary>
public sealed class BattlepassTests : GameTest
{
    const GenericOperationSource Reason = GenericOperationSource.DebugConsole;

    public BattlepassTests() => Start();

    static BattlepassModel Pass => CoreHub.Models.Get<BattlepassModel>();

    static BattlepassConfig Config => CoreHub.ContextManager.Get<DatabasesContext>().BattlepassConfig;

    static CurrencyModel Purse => CoreHub.Models.Get<CurrencyModel>();

    static void Start()
    {
        GameProgram.StartWithoutLessons();
        GameLoop.Play(1);
    }

    /// <summary>The player closes the game and opens it again.</summary>
    static void OpenAgain(double daysLater = 0)
    {
        var end = Calendar.UtcNow;
        GameLoop.Reset();
        Calendar.Start = end.AddDays(daysLater);
        Start();
    }

    static void Unlock() => CoreHub.Models.Get<ProgressModel>().SetLevelCompleted(new(1, 8), true);

    static void Earn(int medals)
    {
        Pass.AddMedals(medals, Reason);
        Pass.ApplyPendingMedals();
        Pass.TryTierUp(out _);
    }

    [Fact]
    public void Chance_is_the_same_on_every_device()
    {
        var random = new XorShiftRandom(123456789);
        Assert.Equal([3701687786u, 458299110u], new[] { random.NextDouble(), random.NextDouble() }.Select(static u => (uint)Math.Round(u * uint.MaxValue)));
        random.Reseed(0);
        Assert.Equal(new XorShiftRandom(548787455).NextInt(0, 1000000), random.NextInt(0, 1000000));
    }

    [Fact]
    public void The_golden_ticket_counts_hours_not_seconds()
    {
        var prizes = Config.GetPremiumRewardGroups(0, Config.Count);
        Assert.Contains(prizes, static prize => prize is { Total: 18000, TotalText: "5\u00a0h " });
        Assert.Contains(prizes, static prize => prize is { Total: 130, TotalText: "130" });
    }

    [Theory]
    [InlineData(0, 2, 0, 0)]
    [InlineData(0, 3, 1, 3)]
    [InlineData(0, 16, 3, 14)]     // 3 + 5 + 6
    [InlineData(28, 45, 30, 45)]
    [InlineData(30, 1000, 30, 0)]
    public void Medals_buy_steps_one_after_the_other(int tier, int medals, int reached, int spent) =>
        Assert.Equal(new(tier, reached, spent), Config.ComputeProgress(tier, medals));

    [Fact]
    public void A_step_gives_the_same_whatever_was_drawn_before()
    {
        var config = new BattlepassConfig.TierInfo(3, 5, [Range()], [Range()]);
        var first = Draw(5, isGolden: false);
        Assert.Equal(first, Draw(5, isGolden: false));
        Assert.NotEqual(new[] { first }.Distinct(), Enumerable.Range(5, 20).Select(season => Draw(season, isGolden: false)).Distinct());

        int Draw(int season, bool isGolden) => Config.ResolveTierRewards(config, season, isGolden).Single().Amount.Value;

        static RewardAmount Range() => new(null, new(1, 1000000));
    }

    [Fact]
    public void The_season_opens_with_its_level_and_medals_count_only_while_it_runs()
    {
        Earn(5);
        Assert.Equal((true, 0), (Pass.Season.Value.IsEmpty, Pass.TotalMedals.Value));
        Unlock();
        Assert.Equal((85, 85, 30), (Pass.Season.Value.SeasonNumber, Pass.CurrentSeason.Value, Pass.Season.Value.DurationDays));
        Pass.AddMedalsForLevel(new(1, 8), 1);
        Pass.AddMedalsForLevel(new(1, 9), 2);
        Assert.Equal(2, Pass.PendingMedals.Value);
        Earn(1);
        Assert.Equal((1, 0, 0), (Pass.CurrentTier.Value, Pass.TotalMedals.Value, Pass.PendingMedals.Value));
    }

    [Fact]
    public void A_prize_is_given_once_also_when_the_game_is_closed_right_afterwards()
    {
        Unlock();
        Earn(8);
        var first = Config.GetTierInfo(1);
        Assert.Empty(Pass.CollectTier(Config.GetTierInfo(3), isGolden: false));   // not reached
        Assert.Empty(Pass.CollectTier(first, isGolden: true));                    // not bought
        Assert.Equal(20, Pass.CollectTier(first, isGolden: false).Single().Amount.Value);
        Assert.Empty(Pass.CollectTier(first, isGolden: false));
        Assert.Equal(20, Purse.GetBalance(CurrencyTypeEnum.Hard));
        OpenAgain();
        Assert.Empty(Pass.CollectTier(first, isGolden: false));
        Assert.Equal((20, true, 2), (Purse.GetBalance(CurrencyTypeEnum.Hard), Pass.HasRewardsToCollect(isGolden: false), Pass.CurrentTier.Value));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_season_waits_for_the_player_and_gives_him_what_he_has_left_there()
    {
        Unlock();
        Earn(8);
        OpenAgain(daysLater: 70);
        Assert.Equal((true, 85), (Pass.IsSeasonEnded, Pass.CurrentSeason.Value));
        Pass.AddMedals(3, Reason);
        Assert.Equal(0, Pass.PendingMedals.Value);

        var left = Pass.CollectAllAndComplete();

        Assert.Equal([("Hard", 20), ("Soft", 60)], left.Select(static reward => (reward.Reward!.Alias, reward.Amount.Value)));
        Assert.Equal((20, 60), (Purse.GetBalance(CurrencyTypeEnum.Hard), Purse.GetBalance(CurrencyTypeEnum.Soft)));
        Assert.Equal((false, 87, 0), (Pass.IsSeasonEnded, Pass.CurrentSeason.Value, Pass.CurrentTier.Value));
        Assert.Empty(Pass.CollectAllAndComplete());
    }

    [Fact]
    public void After_the_last_step_medals_buy_the_main_prize_again_and_again()
    {
        Unlock();
        Earn(Config.Levels.Sum(static level => level.MedalsNeeded) + 25);
        Assert.Equal((true, 2, 25), (Pass.IsComplete, Pass.ExtraRewardCount, Pass.TotalMedals.Value));
        Assert.Null(Pass.ConsumeExtraReward());
        Pass.SetVipActive(true, Reason);
        Assert.Equal([20, 20, 0], Enumerable.Range(0, 3).Select(static _ => Pass.ConsumeExtraReward()?.Amount.Value ?? 0));
        Assert.Equal((5, 40), (Pass.TotalMedals.Value, Purse.GetBalance(CurrencyTypeEnum.Soft)));
    }

    [Fact]
    public void Golden_tickets_pay_for_seasons_and_those_that_come_early_wait()
    {
        Redeem(2);
        Assert.Equal(2, Purse.GetBalance(CurrencyTypeEnum.GoldenTicket));
        Unlock();
        Assert.Equal(2, Purse.GetBalance(CurrencyTypeEnum.GoldenTicket));
        Purse.SetBalance(CurrencyTypeEnum.GoldenTicket, 0, Reason);
        Redeem(1);
        Assert.Equal(1, Purse.GetBalance(CurrencyTypeEnum.GoldenTicket));
        Purse.SetBalance(CurrencyTypeEnum.GoldenTicket, 0, Reason);
        OpenAgain(daysLater: 24);   // so late that the next season is paid, too
        Redeem(1);
        Assert.Equal(2, Purse.GetBalance(CurrencyTypeEnum.GoldenTicket));
        OpenAgain(daysLater: 10);
        Pass.CompleteSeason(Reason);
        Assert.Equal(1, Purse.GetBalance(CurrencyTypeEnum.GoldenTicket));

        static void Redeem(int count) =>
            new RewardAmount(CoreHub.ContextManager.Get<DatabasesContext>().RewardsDB.GetByAlias("GoldenTicket"), new(count)).Resolve().Redeem(GenericOperationSource.Battlepass);
    }

    /// <summary>A ticket that is bought in the last days pays for the next season, too.</summary>
    [Theory]
    [InlineData(10, false)]
    [InlineData(24, true)]
    public void A_paid_season_begins_with_its_golden_side_open(double day, bool isOpen)
    {
        Unlock();
        OpenAgain(daysLater: day);
        Purse.SetBalance(CurrencyTypeEnum.Hard, 150, Reason);
        UIBattlepassPremiumContext.Buy(UIBattlepassPremiumContext.Lot!, static _ => { });
        GameLoop.Play(1);
        Assert.True(Pass.VipActive.Value);
        OpenAgain(daysLater: 30 - day);
        Pass.CompleteSeason(Reason);
        Assert.Equal((86, isOpen), (Pass.CurrentSeason.Value, Pass.VipActive.Value));
        OpenAgain(daysLater: 31);
        Pass.CompleteSeason(Reason);
        Assert.Equal((87, false), (Pass.CurrentSeason.Value, Pass.VipActive.Value));
    }

    [Fact]
    public void A_clock_that_is_set_back_for_some_days_takes_nothing()
    {
        Unlock();
        Earn(8);
        Pass.SetVipActive(true, Reason);
        OpenAgain(daysLater: -20);
        Earn(6);
        OpenAgain(daysLater: 20);
        Assert.Equal((85, 3, true, false), (Pass.CurrentSeason.Value, Pass.CurrentTier.Value, Pass.VipActive.Value, Pass.IsSeasonEnded));
    }

    [Fact]
    public void A_season_that_was_ended_by_a_clock_far_ahead_does_not_begin_again()
    {
        Unlock();
        Earn(8);
        OpenAgain(daysLater: 70);
        Assert.NotEmpty(Pass.CollectAllAndComplete());
        OpenAgain(daysLater: -70);
        Earn(3);
        Assert.Equal((86, 1, false), (Pass.CurrentSeason.Value, Pass.CurrentTier.Value, Pass.IsSeasonEnded));
    }

    [Fact]
    public void The_golden_side_gives_room_for_lives_that_a_restart_does_not_take()
    {
        var player = CoreHub.Models.Get<PlayerModel>();
        Unlock();
        Pass.SetVipActive(true, Reason);
        player.RefillLives(Reason);
        Assert.Equal(7, player.Lives.Value);
        OpenAgain();
        player = CoreHub.Models.Get<PlayerModel>();
        Assert.Equal((7, 7), (player.Lives.Value, player.MaxLives.Value));
        Pass.CompleteSeason(Reason);
        Assert.Equal((5, 5), (player.Lives.Value, player.MaxLives.Value));
    }

    [Theory]
    [InlineData("{\"currentTier\":-4,\"freeRewards\":null,\"currentSeason\":2000000000}")]
    [InlineData("{\"currentTier\":4,\"currentSeason\":90}")]    // the clock was ahead
    public void A_damaged_record_or_a_wrong_clock_stops_neither_the_game_nor_the_season(string record)
    {
        Unlock();
        Newtonsoft.Json.JsonConvert.PopulateObject(record, CoreHub.ContextManager.Get<StorageContext>().Get<BattlepassSaveData>());
        OpenAgain();
        Assert.Equal((85, false, true), (Pass.CurrentSeason.Value, Pass.IsSeasonEnded, Pass.Season.Value.IsActive));
        Earn(3);
        Assert.True(Pass.CurrentTier.Value is 1 or 4);
        Assert.NotEmpty(Pass.CollectTier(Config.GetTierInfo(1), isGolden: false));
        Assert.Empty(Errors);
    }
}
