using System.IO;
using Engine;
using Game.Background;
using Game.Config;
using Game.Models;
using Game.Startup;
using Game.Ui;
using SVCore;

namespace Game.Tests.Models;

/// <summary>What the player has reached and earned, inside the whole game.</summary>
public sealed class PlayerProgressTests : GameTest
{
    public PlayerProgressTests() => Start();

    static ProgressModel Progress => CoreHub.Models.Get<ProgressModel>();

    static PlayerModel Player => CoreHub.Models.Get<PlayerModel>();

    static CurrencyModel Purse => CoreHub.Models.Get<CurrencyModel>();

    static LevelsJDB Levels => CoreHub.ContextManager.Get<JSONDatabasesContext>().LevelsJDB;

    static void Start()
    {
        GameProgram.StartWithoutLessons();
        GameLoop.Play(1);
    }

    /// <summary>The player closes the game and opens it again.</summary>
    static void OpenAgain(double hoursLater = 0)
    {
        var end = Calendar.UtcNow;
        GameLoop.Reset();
        Calendar.Start = end.AddHours(hoursLater);
        Start();
    }

    static LevelId LastOf(int restaurant) => new(restaurant, Levels.GetLevelsInRestaurant(restaurant));

    [Fact]
    public void A_won_level_opens_the_next_one_for_good()
    {
        Assert.Equal((LevelId.First, LevelId.First), (Progress.Current.Value, Progress.LastCompleted.Value));
        Progress.SetLevelCompleted(LevelId.First, true);
        Purse.Add(CurrencyTypeEnum.Soft, 70, GenericOperationSource.LevelCompleted);
        Assert.Equal(new LevelId(1, 2), Progress.Current.Value);
        OpenAgain();
        Assert.Equal((new LevelId(1, 2), 70, 2), (Progress.Current.Value, Purse.GetBalance(CurrencyTypeEnum.Soft), Player.LaunchCount));
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_last_level_of_a_restaurant_opens_the_next_restaurant_until_it_is_taken_back()
    {
        var second = Progress.ObserveRestaurantProgress(2);
        var last = LastOf(1);
        Progress.SetLevelCompleted(last, true);
        Assert.Equal((RestaurantProgress.Opened, new LevelId(2, 1), last), (second.Value, Progress.Current.Value, Progress.LastCompleted.Value));
        Progress.SetLevelCompleted(new(1, 5), true);   // played again
        Assert.Equal(new LevelId(2, 1), Progress.Current.Value);
        Progress.SetLevelCompleted(last, false);
        Assert.Equal((RestaurantProgress.Locked, last), (second.Value, Progress.Current.Value));
        GameLoop.Tick(0.02);
        CoreHub.ContextManager.Get<StorageContext>().ResetToDefaults();
        Assert.Equal(LevelId.First, Progress.Current.Value);
    }

    [Fact]
    public void A_player_begins_with_as_many_lives_as_he_can_have() => Assert.Equal((5, 5), (Player.Lives.Value, Player.MaxLives.Value));

    [Fact]
    public void A_life_comes_back_every_half_hour_also_while_the_game_is_closed()
    {
        Player.ConsumeLife();
        Player.ConsumeLife();
        Player.ConsumeLife();
        Assert.InRange(Player.SecondsToNextLife, 1790, 1800);
        OpenAgain(hoursLater: 0.6);
        Assert.Equal(3, Player.Lives.Value);
        Assert.InRange(Player.SecondsToNextLife, 1400, 1440);   // what has begun of the next one counts
        OpenAgain(hoursLater: -100);                            // the device's clock was wrong
        Assert.InRange(Player.SecondsToNextLife, 1790, 1800);
        OpenAgain(hoursLater: 100);
        Assert.Equal((5, false), (Player.Lives.Value, Player.HasMissingLives));
    }

    [Fact]
    public void A_player_is_reminded_four_times_to_sign_in()
    {
        var reminder = CoreHub.ContextManager.Get<SocialAuthorizationReminderContext>();
        var record = AppServicesHost.Storage.Get<AccountSettingsData>();
        foreach (var wins in (int[])[7, 24, 60, 140])
        {
            Assert.False(reminder.IsNextReminderLevelReached(out _));
            Progress.SetLevelCompleted(Levels.AddLevels(LevelId.First, wins - 1), true);
            Assert.True(reminder.IsNextReminderLevelReached(out var index));
            record.ReminderLevelIndex.Value = index;
        }
        Progress.SetLevelCompleted(LastOf(6), true);
        Assert.False(reminder.IsNextReminderLevelReached(out _));
    }

    [Fact]
    public void A_player_who_does_nothing_writes_nothing()
    {
        var file = AppServicesHost.Storage.CatalogPath;
        Save();
        var written = File.GetLastWriteTimeUtc(file);
        GameLoop.Play(30, frame: 0.1);
        Save();
        Assert.Equal(written, File.GetLastWriteTimeUtc(file));

        static void Save() => Assert.True(AppServicesHost.Storage.SaveDirty().Result);
    }

    [Fact]
    public void A_clock_that_was_wrong_does_not_keep_the_daily_present_away()
    {
        CoreHub.Models.Get<DailyBonusModel>().StartCooldown(72_000);
        OpenAgain(hoursLater: 5);
        Assert.InRange(CoreHub.Models.Get<DailyBonusModel>().SecondsLeft, 53_900, 54_000);
        OpenAgain(hoursLater: -1000);
        Assert.InRange(CoreHub.Models.Get<DailyBonusModel>().SecondsLeft, 71_900, 72_000);
        Calendar.Start = Calendar.Start.AddDays(-10);   // while the game runs
        GameLoop.Play(2);
        Assert.InRange(CoreHub.Models.Get<DailyBonusModel>().SecondsLeft, 71_900, 72_000);
    }

    [Fact]
    public void An_amulet_guards_the_lives_as_long_as_it_lasts()
    {
        Player.ConsumeLife();
        Purse.Add(CurrencyTypeEnum.LivesAmulet, 60, GenericOperationSource.InApp);
        GameLoop.Tick(0.02);
        Player.ConsumeLife();
        Assert.Equal((5, 0), (Player.Lives.Value, Purse.GetBalance(CurrencyTypeEnum.LivesAmulet)));
        GameLoop.Play(61, frame: 0.2);
        Player.ConsumeLife();
        Assert.Equal(4, Player.Lives.Value);
    }

    [Fact]
    public void An_amulet_that_began_under_a_wrong_clock_lasts_no_longer_for_it()
    {
        Purse.Add(CurrencyTypeEnum.LivesAmulet, 3600, GenericOperationSource.InApp);
        Purse.Add(CurrencyTypeEnum.IncreasePriceAmulet, 600, GenericOperationSource.InApp);
        GameLoop.Tick(0.02);
        OpenAgain(hoursLater: -8760);
        var amulets = CoreHub.Models.Get<AmuletsModel>();
        Assert.InRange(amulets.LivesAmuletSecondsLeft, 3590, 3600);
        Assert.InRange(amulets.BoostAmuletSecondsLeft(BoostTypeEnum.IncreasePrice), 590, 600);
    }

    [Theory]
    [InlineData(CurrencyTypeEnum.Soft)]
    [InlineData(CurrencyTypeEnum.UpgradePoint3)]
    [InlineData(CurrencyTypeEnum.FreezeClientsBoost)]
    [InlineData(CurrencyTypeEnum.GoldenTicket)]
    public void Nothing_can_be_bought_with_more_than_there_is(CurrencyTypeEnum currency)
    {
        var seen = new List<int>();
        Purse.SetBalance(currency, 3, GenericOperationSource.Unknown);
        Purse.ObserveBalance(currency).Subscribe(seen.Add);
        Assert.False(Purse.TrySpend(currency, 4, GenericOperationSource.Unknown));
        Purse.AddPending(currency, 2, GenericOperationSource.Unknown);
        Assert.Equal((3, 2), (Purse.GetBalance(currency), Purse.GetPending(currency)));
        Purse.ApplyPending();
        Assert.Equal((5, 0), (Purse.GetBalance(currency), Purse.GetPending(currency)));
        Assert.True(Purse.TrySpend(currency, 4, GenericOperationSource.Unknown));
        Assert.Equal((3, 1), (seen[0], seen[^1]));
    }
}
