using System.Linq;
using Binding;
using Engine;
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

/// <summary>A player of the second restaurant on a Monday on which the league of victories begins.</summary>
public sealed class LeagueTests : StartedGameTest
{
    const GenericOperationSource Reason = GenericOperationSource.DebugConsole;
    /// <summary>More points than an opponent gets in a minute.</summary>
    const int OneMinute = 5;

    static readonly DateTime _monday = new(2030, 6, 10, 9, 0, 0, DateTimeKind.Utc);

    public LeagueTests()
    {
        SetClock(_monday);
        Reach(new(2, 1));
        CoreHub.Models.Get<CandyEventModel>().IntroShown.Value = true;   // it would come first
        CoreHub.Models.Get<PiggyBankModel>().MarkWindowShown();
    }

    static BattleEventModel Model => CoreHub.Models.Get<BattleEventModel>();

    static BattleEventContext League => CoreHub.ContextManager.Get<BattleEventContext>();

    static CurrencyModel Purse => CoreHub.Models.Get<CurrencyModel>();

    static void Reach(LevelId next)
    {
        var progress = CoreHub.Models.Get<ProgressModel>();
        for (var restaurant = 1; restaurant < next.Restaurant; restaurant++)
        {
            progress.SetRestaurantUnlocked(restaurant + 1, true);
            progress.SetLevelCompleted(new(restaurant, 42), true);
        }
        Model.RefreshSeason();
    }

    /// <summary>The player closes the game and opens it again.</summary>
    static void OpenAgain(DateTime at)
    {
        GameLoop.Reset();
        Calendar.Start = at;
        GameProgram.StartWithoutLessons();
        WaitForStart();
    }

    static void Earn(int points) => Model.AddPendingPoints(points, CoreHub.Time.Now, Reason);

    /// <summary>The calendar jumps there while the game runs.</summary>
    static void SetClock(DateTime time) => Calendar.Start += time - Calendar.UtcNow;

    static void BackToMenu()
    {
        PassLevel();
        CoreHub.States.SetStateData<MainMenuState>(new MainMenuData(CoreHub.Models.Get<ProgressModel>().Current.Value));
        CoreHub.States.Get<MainMenuState>().Restart();
        CoreHub.States.SwitchToMainMenu();
        GameLoop.Play(3);
    }

    /// <summary>Closes all windows that open by themselves, and tells which of them were about the league.</summary>
    static List<string> WalkThroughWindows()
    {
        var seen = new List<string>();
        for (var i = 0; i < 400; i++)
        {
            GameLoop.Play(0.1);
            if (CoreHub.States.IsBusy || CoreHub.States.Current is not { } state || state is MainMenuState)
                continue;
            var name = state.GetType().Name;
            if (state is BattleEventState or BattleEventFailedState or RewardState && seen.LastOrDefault() != name)
                seen.Add(name);
            if (i % 10 == 0)
                Press(Key.Escape);
        }
        Assert.IsType<MainMenuState>(CoreHub.States.Current);
        return seen;
    }

    /// <summary>Everything that prizes can consist of.</summary>
    static long Belongings() => Enum.GetValues<CurrencyTypeEnum>().Distinct().Sum(static currency => (long)Purse.GetBalance(currency));

    void GoFromRatingToNextLevel()
    {
        CoreHub.States.Open<BattleEventState>();
        WaitFor<BattleEventState>();
        Window<UIBattleEventContext>().Play();
        WaitFor<BriefingState>();
        CoreHub.States.GoBack();
        WaitFor<MainMenuState>();
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_rating_opens_once_by_itself_and_the_first_points_lead_into_the_season()
    {
        BackToMenu();
        Assert.Equal(["BattleEventState"], WalkThroughWindows());
        Assert.Equal((BattleStageEnum.Presentation, false), (League.Stage.Value, Model.IsStarted.Value));
        BackToMenu();
        Assert.Empty(WalkThroughWindows());

        Earn(2);
        Earn(1);
        BackToMenu();
        Assert.Equal(["BattleEventState"], WalkThroughWindows());   // his first place
        Assert.Equal((3, 0, 3, BattleStageEnum.InProgress, 10), (Model.Points.Value, Model.PendingPoints.Value, Model.InitialPoints.Value, League.Stage.Value, League.Rating.Count));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_season_looks_the_same_after_every_start_and_its_prize_waits_and_is_given_once()
    {
        Earn(50);
        BackToMenu();
        WalkThroughWindows();
        SetClock(_monday.AddDays(1));
        BackToMenu();
        var before = Scores();
        OpenAgain(_monday.AddDays(1).AddMinutes(1));
        var after = Scores();
        Assert.Equal(before.Keys.Order(), after.Keys.Order());
        Assert.All(before, one => Assert.InRange(after[one.Key], one.Value, one.Value + OneMinute));   // somebody may have played in that minute

        // He comes back three weeks later, and the game is closed while his prize is announced.
        OpenAgain(_monday.AddDays(25));
        Assert.Equal((BattleStageEnum.Rewards, 0), (League.Stage.Value, League.PlayerIndex.Value));
        var owned = Belongings();
        GameLoop.Play(1);
        OpenAgain(_monday.AddDays(25));
        Assert.Equal(owned, Belongings());
        var prize = League.GetRewards(0).Sum(static reward => (long)reward.Amount.Value);
        Assert.Equal(["BattleEventState", "RewardState"], WalkThroughWindows());
        Assert.Equal((owned + prize, 1), (Belongings(), Model.WinStreak.Value));

        BackToMenu();
        Assert.DoesNotContain("RewardState", WalkThroughWindows());
        SetClock(_monday.AddDays(1));   // the same Tuesday again
        Model.RefreshSeason();
        Assert.True(Model.Season.Value.IsEmpty);
        Assert.Empty(Errors);

        static Dictionary<string, int> Scores() => League.Rating.ToDictionary(static one => one.Name, static one => one.Score.Points);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]   // he had not joined before
    public void A_level_won_in_the_last_second_counts(bool hasJoined)
    {
        if (hasJoined)
        {
            Earn(1);
            BackToMenu();
            WalkThroughWindows();
        }
        SetClock(Model.Season.Value.End.AddSeconds(-1));
        Earn(60);
        GameLoop.Play(2);
        Earn(60);   // too late
        BackToMenu();
        Assert.Equal((BattleStageEnum.Rewards, 0), (League.Stage.Value, League.PlayerIndex.Value));
        Assert.Equal(hasJoined ? 61 : 60, Model.Points.Value);
        Assert.Equal(["BattleEventState", "RewardState"], WalkThroughWindows());
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_prize_is_that_of_the_place_which_the_player_has_seen()
    {
        Earn(1);
        BackToMenu();
        WalkThroughWindows();
        SetClock(Model.Season.Value.End.AddMinutes(-1));
        BackToMenu();
        var points = League.Rating[2].Score.Points;
        var place = League.Rating.Count(one => one.Score.Points > points);   // he stands above those who have as many
        Earn(points - Model.Points.Value);
        SetClock(Model.Season.Value.End.AddSeconds(1));
        BackToMenu();
        Assert.Equal(place, League.PlayerIndex.Value);
        var (before, prize) = (Belongings(), League.GetRewards(place).Sum(static reward => (long)reward.Amount.Value));
        WalkThroughWindows();
        Assert.Equal((RewardSource.BattleFirst + place, before + prize), (CoreHub.States.Get<RewardState>().GetData().Source, Belongings()));
    }

    [Fact]
    public void Each_place_that_has_a_prize_shows_it()
    {
        Earn(60);
        BackToMenu();
        WalkThroughWindows();
        CoreHub.States.Open<BattleEventState>();
        WaitFor<BattleEventState>();
        var lines = Window<UIBattleEventContext>().GetAllInChildren<CommonListElement>();
        int[] places = [.. Enumerable.Range(0, League.Rating.Count).Where(static place => place != League.PlayerIndex.Value)];   // his line stands apart
        Assert.Equal(places.Select(League.HasPrize), places.Select(place => lines[place].SceneObject.Find("Content/Prize")!.IsActive));
    }

    [Fact]
    public void A_league_that_is_over_invites_nobody_to_play()
    {
        Earn(60);
        BackToMenu();
        WalkThroughWindows();
        SetClock(Model.Season.Value.End.AddSeconds(-3));
        CoreHub.States.Open<BattleEventState>();
        WaitFor<BattleEventState>();
        Assert.Contains("PLAY", Words());

        PlayUntil(static () => League.Stage.Value == BattleStageEnum.Rewards, seconds: 0.1);
        GameLoop.Play(0.2);
        var words = Words();
        Assert.Contains("Player", words);
        Assert.DoesNotContain("PLAY", words);
        Assert.DoesNotContain("--:--", words);

        static string[] Words() => [.. Window<UIBattleEventContext>().GetAllInChildren<Text>()
            .Where(static text => text.SceneObject.IsActive).Select(static text => text.Content)];
    }

    [Theory]
    [InlineData(60, "RewardState")]
    [InlineData(0, "BattleEventFailedState")]
    public void A_season_may_end_while_the_player_looks_at_it(int points, string after)
    {
        Earn(1);
        BackToMenu();
        WalkThroughWindows();
        SetClock(Model.Season.Value.End.AddSeconds(-3));
        Earn(points);
        GameLoop.Play(1);
        CoreHub.States.Open<BattleEventState>();
        GameLoop.Play(1);
        Assert.IsType<BattleEventState>(CoreHub.States.Current);
        Assert.Contains(after, WalkThroughWindows());
        Assert.Equal(BattleStageEnum.None, League.Stage.Value);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_took_no_part_has_lost_nothing()
    {
        BackToMenu();
        WalkThroughWindows();
        OpenAgain(_monday.AddDays(4));
        Assert.Empty(WalkThroughWindows());
        Assert.Equal((0, 0, true), (Model.WinStreak.Value, Model.League.Value, Model.Season.Value.IsEmpty));
    }

    [Fact]
    public void A_lost_season_is_told_once_also_when_the_game_was_closed_before()
    {
        Earn(1);
        OpenAgain(_monday.AddDays(4));
        Assert.NotNull(Model.LostSeason.Value);
        OpenAgain(_monday.AddDays(4).AddMinutes(1));
        Assert.Equal(["BattleEventFailedState"], WalkThroughWindows());
        OpenAgain(_monday.AddDays(4).AddMinutes(2));
        Assert.Empty(WalkThroughWindows());
    }

    [Fact]
    public void Two_prizes_come_one_after_the_other()
    {
        Earn(60);
        OpenAgain(_monday.AddDays(5));
        var next = "";
        CoreHub.GameScheduler.Schedule(() =>
        {
            next = $"{CoreHub.States.Current?.GetType().Name} {Model.HasPoints()}";
            return Task.CompletedTask;
        }, WindowPriority.RaceEventPresentation, ScheduledTaskFlags.None);
        Assert.Equal(["BattleEventState", "RewardState"], WalkThroughWindows());
        Assert.Equal("MainMenuState False", next);
    }

    [Fact]
    public void A_won_level_counts_and_no_season_ends_in_front_of_somebody_who_plays()
    {
        WalkThroughWindows();
        CoreHub.ContextManager.Get<TutorialContext>().Disable();
        foreach (var isLate in new[] { false, true })
        {
            StartLevel(2, 1);
            if (isLate)
                SetClock(Model.Season.Value.End.AddSeconds(-2));
            GameLoop.Play(6);
            Assert.IsType<LevelState>(CoreHub.States.Current);
            Window<GameSessionContext>().FinishLevel("test", LevelEndReason.DebugAction);
            WaitFor<LevelResultState>();
            Assert.Equal(1, Model.PendingPoints.Value);   // the second one came too late
        }
        CoreHub.States.SwitchToMainMenu();
        Assert.Equal(["BattleEventFailedState"], WalkThroughWindows());   // one point in three days
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_rating_leads_into_the_next_level()
    {
        WalkThroughWindows();
        GoFromRatingToNextLevel();
    }

    [Theory]
    [InlineData(typeof(CandyEventState))]
    [InlineData(typeof(BattlepassState))]
    public void The_rating_leads_to_the_next_level_also_when_it_has_opened_over_the_window_of_another_event(Type other)
    {
        BackToMenu();
        WalkThroughWindows();
        CoreHub.States.Switch(CoreHub.States.Get(other)!, addToStack: true);
        GameLoop.Play(2);
        GoFromRatingToNextLevel();
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]   // he looks into the shop first
    public void Nobody_who_has_gone_on_is_called_back(bool isPlaying)
    {
        BackToMenu();
        WalkThroughWindows();
        Earn(50);
        OpenAgain(_monday.AddDays(7));
        if (isPlaying)
            CoreHub.ContextManager.Get<UIMainMenuPlayButtonContext>().Play();
        else
            CoreHub.States.Open<InAppShopState>();
        GameLoop.Play(6);
        Assert.IsType(isPlaying ? typeof(BriefingState) : typeof(InAppShopState), CoreHub.States.Current);
        CoreHub.States.GoBack();
        Assert.Equal(["BattleEventState", "RewardState", "BattleEventState"], WalkThroughWindows());   // it has waited for him, and so has the next season
    }

    [Fact]
    public void A_row_of_won_seasons_leads_up_and_a_lost_one_down()
    {
        var leagues = new List<int>();
        foreach (var isWon in new[] { true, true, true, false, false, true })
        {
            Earn(1);
            Model.FinishSeason(isWon, Reason);
            leagues.Add(Model.League.Value);
            SetClock(CoreHub.Time.Now.AddDays(14));
            Model.RefreshSeason();
        }
        Assert.Equal([0, 1, 1, 0, -1, -1], leagues);
        Model.FinishSeason(isWon: false, Reason);   // without a point
        Assert.Equal(1, Model.WinStreak.Value);
    }

    [Fact]
    public void A_restart_and_a_damaged_record_leave_a_league_that_can_be_played()
    {
        Earn(5);
        BackToMenu();
        WalkThroughWindows();
        var rating = Names();
        CoreHub.States.RestartGame();
        GameLoop.Play(0.5);
        WaitFor<MainMenuState>();
        GameLoop.Play(1);
        Assert.Equal((rating, 5), (Names(), Model.Points.Value));

        var record = CoreHub.ContextManager.Get<StorageContext>().Get<BattleEventData>();
        (record.SeasonNumber.Value, record.League.Value) = (int.MaxValue, int.MaxValue);
        OpenAgain(_monday.AddHours(2));
        Earn(5);
        BackToMenu();
        record = CoreHub.ContextManager.Get<StorageContext>().Get<BattleEventData>();
        record.EventId.Value = null!;
        OpenAgain(_monday.AddHours(3));
        Assert.Equal(BattleStageEnum.Presentation, League.Stage.Value);
        Assert.Empty(Errors);

        static string Names() => string.Join(" ", League.Rating.Select(static one => one.Name).Order());   // somebody may have played meanwhile
    }

    [Fact]
    public void A_clock_that_ran_ahead_keeps_nobody_out_and_takes_no_points()
    {
        SetClock(_monday.AddDays(28 * 30));
        Model.RefreshSeason();
        var ahead = Model.SeasonNumber.Value;
        Earn(3);
        SetClock(_monday);
        Model.RefreshSeason();
        Assert.True(Model.SeasonNumber.Value < ahead);
        Earn(2);
        SetClock(_monday.AddDays(-400));   // and one that lost its time
        Model.RefreshSeason();
        SetClock(_monday.AddHours(1));
        Model.RefreshSeason();
        Assert.Equal((5, true), (Model.PendingPoints.Value, Model.Season.Value.IsActive));
    }
}
