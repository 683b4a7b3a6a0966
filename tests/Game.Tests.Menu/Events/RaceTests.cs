using System.Linq;
using Engine;
using Game.Background;
using Game.Config;
using Game.Events;
using Game.Models;
using Game.Progression;
using Game.Ui;
using SVCore;

namespace Game.Tests.Events;

/// <summary>A race of eight points for five, from Friday to Sunday, and what can go wrong around it.</summary>
public sealed class RaceTests : StartedGameTest
{
    const int Target = 8;

    static readonly DateTime _friday = new(2030, 6, 7, 12, 0, 0, DateTimeKind.Utc), _monday = _friday.AddDays(3);

    static RaceEventModel Model => CoreHub.Models.Get<RaceEventModel>();

    static RaceEventContext Race => Window<RaceEventContext>();

    static RaceEventData Record => CoreHub.ContextManager.Get<StorageContext>().Get<RaceEventData>();

    static int Crystals => CoreHub.Models.Get<CurrencyModel>().GetBalance(CurrencyTypeEnum.Hard);

    public RaceTests()
    {
        // Nothing else is in the calendar, so that nothing else opens.
        CoreHub.ContextManager.Get<DatabasesContext>().CalendarEventsConfig.ApplyGameConfig(new()
        {
            CalendarConfigPacket = [new() { id = "RaceVictories", startingLevelId = new(2, 2), schedule = new() { weeks = [1, 2, 3, 4], startDayOfWeek = DayOfWeek.Friday, endDayOfWeek = DayOfWeek.Sunday } }],
        });
        CoreHub.Models.Get<PiggyBankModel>().MarkWindowShown();
        CoreHub.Models.Get<CandyEventModel>().IntroShown.Value = true;
        CoreHub.Models.Get<CollectableEventsModel>().PresentationShown.Value = true;   // a restart brings the usual calendar
        CoreHub.Models.Get<PlayerModel>().EnhancementShopVisited.Value = true;
        var progress = CoreHub.Models.Get<ProgressModel>();
        progress.SetRestaurantUnlocked(2, true);
        progress.SetLevelCompleted(new(2, 2), true);
    }

    static void SetClock(DateTime now) => Calendar.Start += now - CoreHub.Time.Now;

    /// <summary>The player comes to the menu, and whatever wants to show itself does.</summary>
    static void ComeToMenu(DateTime now)
    {
        PassLevel();
        SetClock(now);
        CoreHub.States.SetStateData<MainMenuState>(new MainMenuData(CoreHub.Models.Get<ProgressModel>().Current.Value));
        CoreHub.States.Get<MainMenuState>().Restart();
        CoreHub.States.SwitchToMainMenu();
        GameLoop.Play(0.1);
    }

    static void SetOff(DateTime? when = null)
    {
        ComeToMenu(when ?? _friday);
        WaitFor<RaceEventState>();
        Window<UIRaceEventContext>().Action();
        GameLoop.Play(0.2);
        Assert.Equal(RaceStageEnum.InProgress, Race.Stage.Value);
        Window<UIRaceEventContext>().Back();
        WaitFor<MainMenuState>();
    }

    static void Win(int points, DateTime when)
    {
        SetClock(when);
        Model.AddPendingPoints(points, CoreHub.Time.Now, GenericOperationSource.LevelCompleted);
    }

    /// <summary>Through the podium and the chest, back to the menu.</summary>
    static void TakePrize()
    {
        WaitFor<RaceEventState>();
        GameLoop.Play(1);
        Assert.Equal(RaceStageEnum.JustComplete, Race.Stage.Value);
        Window<UIRaceEventContext>().Action();
        GameLoop.Play(0.5);
        Window<UIRaceEventContext>().Action();
        Window<UIRaceEventContext>().Action();   // an impatient player
        WaitFor<RewardState>();
        for (var i = 0; i < 60 && CoreHub.States.Current is RewardState; i++)
        {
            Press(Key.Escape);
            GameLoop.Play(0.3);
        }
        WaitFor<MainMenuState>();
    }

    [Theory]
    [InlineData(0, 2, false, 0, -1)]     // the other way round it begins anew
    [InlineData(0, 1, true, 1, 0)]       // two won in a row lead up
    [InlineData(3, 1, true, 3, 0)]       // there is nothing above
    [InlineData(0, 0, false, -1, 0)]     // one lost leads down
    public void Races_in_a_row_lead_to_another_league(int league, int streak, bool isWon, int leagueAfter, int streakAfter)
    {
        SetClock(_friday);
        (Record.League.Value, Record.WinStreak.Value) = (league, streak);
        Model.RefreshSeason();
        Model.MarkStarted(CoreHub.Time.Now);
        Model.AddPendingPoints(1, CoreHub.Time.Now, GenericOperationSource.LevelCompleted);
        if (streak > 1)
            Assert.Equal(-1, Model.NextWinStreak(false));
        else
        {
            Model.FinishSeason(isWon, GenericOperationSource.BattleEvent);
            Model.FinishSeason(isWon, GenericOperationSource.BattleEvent);   // it is over only once
            Assert.Equal((leagueAfter, streakAfter), (Record.League.Value, Record.WinStreak.Value));
        }
    }

    [Theory]
    [InlineData(Target - 1, false)]
    [InlineData(Target, true)]
    public void Only_who_has_all_points_is_seen_beyond_the_line(int points, bool isBeyond)
    {
        SetOff();
        Win(points, _friday.AddHours(1));
        CoreHub.States.Open<RaceEventState>();
        WaitFor<RaceEventState>();
        GameLoop.Play(8);   // the carts have arrived
        var own = Window<UIRaceEventContext>().SceneObject.GetAllInChildren<Transform>()
            .Single(static part => part is { Name: "Own", SceneObject.IsActive: true });
        var (cart, line) = (AreaOf("Track/Cart"), AreaOf("Finish"));
        Assert.Equal((isBeyond, !isBeyond), (cart.Center.X > line.Max.X, cart.Max.X < line.Center.X));

        Bounds AreaOf(string part)
        {
            var area = (RectTransform)own.Parent!.Find(part)!;
            return area.ToWorldBounds(area.Rect);
        }
    }

    [Fact]
    public void Points_count_only_in_a_race_and_until_the_finish()
    {
        SetClock(_friday);
        Model.RefreshSeason();
        Win(2, _friday);
        Assert.Equal(0, Model.PendingPoints.Value);
        Model.MarkStarted(CoreHub.Time.Now);
        Win(Target, _friday.AddHours(1));
        var arrival = Model.PointsTime.Value;
        Win(2, _friday.AddHours(5));
        Assert.Equal((Target, arrival), (Model.PendingPoints.Value, Model.PointsTime.Value));
    }

    [Fact]
    public void Whoever_comes_in_at_the_last_second_gets_his_prize_on_the_next_day_and_only_once()
    {
        SetOff(_monday.Date.AddMinutes(-30));
        Win(Target, _monday.Date.AddSeconds(-2));
        ComeToMenu(_monday);
        TakePrize();
        Assert.InRange(Crystals, 12, 30);
        var prize = Crystals;

        ComeToMenu(_friday.AddDays(1));   // the clock was set back
        WaitFor<MainMenuState>();
        GameLoop.Play(4);
        Assert.IsType<MainMenuState>(CoreHub.States.Current);
        Assert.Equal((RaceStageEnum.Ended, prize), (Race.Stage.Value, Crystals));

        ComeToMenu(_friday.AddDays(7));   // a new race, and nothing left of the old one
        WaitFor<RaceEventState>();
        Assert.Equal((RaceStageEnum.Presentation, 0), (Race.Stage.Value, Model.Points.Value));
        Window<UIRaceEventContext>().Back();
        WaitFor<MainMenuState>();

        ComeToMenu(_friday.AddDays(1));   // and back again: that race has given its prize
        GameLoop.Play(4);
        Assert.Equal(RaceStageEnum.None, Race.Stage.Value);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_clock_that_was_wrong_for_a_while_costs_nothing()
    {
        SetOff();
        Win(3, _friday.AddHours(1));
        ComeToMenu(_monday.AddDays(1));
        CloseRunOut(points: 3);
        ComeToMenu(_friday.AddHours(2));
        WaitFor<MainMenuState>();
        GameLoop.Play(4);
        Assert.Equal((RaceStageEnum.InProgress, 3), (Race.Stage.Value, Model.Points.Value));
        Assert.Empty(Errors);
    }

    /// <summary>The player reads how he stood when the time was over, and is not told again.</summary>
    static void CloseRunOut(int points)
    {
        WaitFor<RaceEventState>();
        GameLoop.Play(1);
        var place = Race.PlayerIndex.Value;
        var window = Window<UIRaceEventContext>().Transform;
        Assert.Equal((true, false), (window.Find("Panel/Body/Over")!.SceneObject.IsActive, window.Find("Panel/Body/Time")!.SceneObject.IsActive));
        Assert.Equal((RaceStageEnum.JustComplete, points, false), (Race.Stage.Value, Race.Rating[place].Score.Points, Race.HasPrize(place)));
        Press(Key.Escape);
        WaitFor<MainMenuState>();
        GameLoop.Play(4);
        Assert.IsType<MainMenuState>(CoreHub.States.Current);
    }

    [Fact]
    public void A_race_that_ran_out_is_told_also_when_the_game_was_closed_before()
    {
        SetOff();
        Win(3, _friday.AddHours(1));
        ComeToMenu(_monday.AddDays(3));
        CoreHub.States.RestartGame();
        CloseRunOut(points: 3);
        Assert.Equal((0, 0), (Record.League.Value, Record.WinStreak.Value));

        ComeToMenu(_friday.AddDays(7));   // the next one is announced as always
        WaitFor<RaceEventState>();
        Assert.Equal((RaceStageEnum.Presentation, 0), (Race.Stage.Value, Model.Points.Value));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_race_that_runs_out_before_the_player_s_eyes_stays_there()
    {
        SetOff(_monday.Date.AddMinutes(-5));
        Win(2, _monday.Date.AddMinutes(-4));
        CoreHub.States.Open<RaceEventState>();
        WaitFor<RaceEventState>();
        SetClock(_monday.Date.AddMilliseconds(500));
        GameLoop.Play(2);
        CloseRunOut(points: 2);
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData("{\"id\":null}")]
    [InlineData("{\"cs\":2000000000}")]
    public void A_damaged_record_leaves_a_race_that_can_be_run(string record)
    {
        SetClock(_friday);
        Model.RefreshSeason();
        Newtonsoft.Json.JsonConvert.PopulateObject(record, Record);
        Model.RefreshSeason();
        Model.MarkStarted(CoreHub.Time.Now);
        Win(2, _friday.AddHours(1));
        Assert.Equal(2, Model.PendingPoints.Value);
    }

    [Fact]
    public void A_game_that_was_closed_before_the_prize_was_taken_offers_it_again()
    {
        SetOff();
        Win(Target, _friday.AddHours(1));
        ComeToMenu(_friday.AddHours(2));
        WaitFor<RaceEventState>();
        GameLoop.Play(1);
        Window<UIRaceEventContext>().Action();   // on the podium
        GameLoop.Play(0.5);
        CoreHub.States.RestartGame();
        TakePrize();
        Assert.InRange(Crystals, 12, 30);
        Assert.Empty(Errors);
    }

    [Fact]
    public void When_the_season_ends_before_anybody_came_in_the_open_window_closes()
    {
        SetOff();
        SetClock(_friday.AddMinutes(5));
        CoreHub.States.Open<RaceEventState>();
        WaitFor<RaceEventState>();
        Model.SetPresented(true);
        SetClock(_monday.Date.AddMilliseconds(500));
        Record.StartTime.Value = CoreHub.Time.Now.AddMinutes(-10);   // the others have had no time either
        GameLoop.Play(2);
        WaitFor<MainMenuState>();
        Assert.Equal(RaceStageEnum.None, Race.Stage.Value);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Where_the_opponents_are_follows_from_the_time_alone()
    {
        SetOff();
        ComeToMenu(_friday.AddHours(30));
        GameLoop.Play(3);
        var seen = Race.GetRatingAsString();
        CoreHub.States.RestartGame();
        WaitFor<MainMenuState>();
        GameLoop.Play(1);
        Assert.Equal(5, Race.Rating.Count);
        Assert.Equal(seen, Race.GetRatingAsString());
    }

    [Fact]
    public void Two_prizes_come_one_after_the_other()
    {
        CoreHub.ContextManager.Get<DatabasesContext>().CalendarEventsConfig.ApplyGameConfig(AppServicesHost.GameConfig.Value!);
        var league = CoreHub.Models.Get<BattleEventModel>();
        SetClock(_monday.Date.AddDays(-7).AddMinutes(1));
        league.RefreshSeason();
        league.AddPendingPoints(5000, CoreHub.Time.Now, GenericOperationSource.LevelCompleted);
        SetClock(_friday);
        Model.RefreshSeason();
        Model.MarkStarted(CoreHub.Time.Now);
        Win(Target, _friday.AddMinutes(1));

        ComeToMenu(_monday);
        var seen = new List<string>();
        for (var i = 0; i < 400; i++)
        {
            if (i == 200)
                ComeToMenu(_monday);   // after a level, for two windows at once are enough
            GameLoop.Play(0.1);
            if (CoreHub.States is not { IsBusy: false, Current: { } state } || state is MainMenuState)
                continue;
            if (seen.LastOrDefault() != state.GetType().Name)
                seen.Add(state.GetType().Name);
            Press(Key.Escape);
        }
        Assert.Equal(2, seen.Count(static name => name == nameof(RewardState)));
        Assert.Equal(40 + 30, Crystals);
        Assert.Empty(Errors);
    }
}
