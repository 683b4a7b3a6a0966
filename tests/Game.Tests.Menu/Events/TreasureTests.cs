using System.Linq;
using Engine;
using Game.Config;
using Game.Events;
using Game.Models;
using Game.Shop;
using Game.Ui;
using SVCore;

namespace Game.Tests.Events;

public sealed class TreasureTests : MenuEventTest
{
    const string Running = "2030-06-11", DayAfter = "2030-06-13", NextSeason = "2030-06-25";

    static EndlessTreasureModel Line => CoreHub.Models.Get<EndlessTreasureModel>();

    static EndlessTreasure_SnakeModel Snake => CoreHub.Models.Get<EndlessTreasure_SnakeModel>();

    static TreasureLotView NextInLine => CoreHub.States.Get<EndlessTreasureState>().GetData().NextElement!;

    static TreasureLotView NextOnTrail => CoreHub.States.Get<EndlessTreasure_SnakeState>().GetData().NextElement!;

    [Fact]
    public void A_treasure_shows_itself_once_and_opens_one_chest_a_tap()
    {
        ComeOn(Running);
        LookFor<EndlessTreasureState>();
        GameLoop.Play(1);
        NextInLine.BuyAction.Invoke();
        NextInLine.BuyAction.Invoke();
        Assert.Equal((1, 40), (Line.CurrentTier.Value, Purse.GetBalance(CurrencyTypeEnum.Soft)));
        GameLoop.Play(0.5);
        NextInLine.BuyAction.Invoke();   // the list has still to come to it
        Assert.Equal(1, Line.CurrentTier.Value);
        GameLoop.Play(2);
        NextInLine.BuyAction.Invoke();
        Assert.Equal(2, Line.CurrentTier.Value);

        GameLoop.Play(1);
        Press(Key.Escape);
        LookFor<MainMenuState>();
        ComeBackToMenu();
        GameLoop.Play(3);
        Assert.IsNotType<EndlessTreasureState>(CoreHub.States.Current);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_treasure_shows_itself_before_all_other_events()
    {
        ComeOn(DayAfter);
        LetSave();
        OpenAgainOn(NextSeason);
        PlayUntil(CoreHub.States.IsNotCurrentAndIdle<MainMenuState>);
        Assert.IsType<EndlessTreasureState>(CoreHub.States.Current);
    }

    [Fact]
    public void The_trail_crawls_one_place_forward()
    {
        ComeOn("2030-06-09");
        LookFor<EndlessTreasure_SnakeState>();
        GameLoop.Play(1);
        var (first, place) = (NextOnTrail, PlaceOfNext());
        first.BuyAction.Invoke();
        first.BuyAction.Invoke();
        GameLoop.Play(4);
        Assert.Equal(3, Purse.GetBalance(CurrencyTypeEnum.Hard));
        Assert.Equal((1, 2, 6), (Snake.CurrentTier.Value, NextOnTrail.Number.Value, first.Number.Value));
        Assert.InRange(Vector3.Distance(place, PlaceOfNext()), 0, 1);
        Assert.Equal(TreasureLotView.CollectStateEnum.Locked, first.CollectState.Value);

        // Closed in the middle of it, the trail lies as it should when it is seen again.
        NextOnTrail.BuyAction.Invoke();
        GameLoop.Play(1);
        CoreHub.States.GoBack();
        LookFor<MainMenuState>();
        CoreHub.States.Open<EndlessTreasure_SnakeState>();
        WaitFor<EndlessTreasure_SnakeState>();
        GameLoop.Play(1);
        Assert.Equal(3, NextOnTrail.Number.Value);
        Assert.InRange(Vector3.Distance(place, PlaceOfNext()), 0, 1);
        Assert.Empty(Errors);

        // The button hangs on its blanket at one of two places.
        Vector3 PlaceOfNext() => NextOnTrail.BuyButtonObject!.Transform.Parent!.Parent!.Position;
    }

    [Fact]
    public void The_trail_shows_nothing_green_that_cannot_be_pressed()
    {
        ComeOn("2030-06-09");
        LookFor<EndlessTreasure_SnakeState>();
        GameLoop.Play(1);
        for (var taken = 1; taken <= 2; taken++)
        {
            Tap(PlaceOf(Green().Single()), rhythm: 0.3);
            Assert.Equal(taken, Snake.CurrentTier.Value);
            var pause = 0.3;
            for (; !CoreHub.Input.InputEnabled; pause += 0.1)
            {
                Assert.Empty(Green());
                GameLoop.Play(0.1);
            }
            Assert.InRange(pause, 0.5, 2.6);
        }

        static IEnumerable<Image> Green() => Window<UIEndlessTreasure_SnakeContext>().GetAllInChildren<Image>()
            .Where(static image => image.SceneObject.IsActive && image.Sprite?.Name.StartsWith("ui/button-small-green", StringComparison.Ordinal) == true);
    }

    /// <summary>The player taps on where he has just taken a present.</summary>
    [Fact]
    public void The_chest_that_slides_under_the_finger_is_not_bought()
    {
        ComeOn(Running);
        var priced = 4;   // from there on the chests move
        while (!Line.GetLot(priced).IsPaid() || Line.GetLot(priced - 1).IsPaid())
            priced++;
        foreach (var rhythm in Rhythms)
        {
            LookFor<MainMenuState>();
            Line.SetCurrentTier(priced - 1);
            CoreHub.States.Open<EndlessTreasureState>();
            WaitFor<EndlessTreasureState>();
            GameLoop.Play(1);
            var place = PlaceOf(NextInLine.BuyButtonObject!.Get<Button>()!);
            for (var i = 0; i < 8; i++)
                Tap(place, rhythm);
            Assert.Equal(priced, Line.CurrentTier.Value);
            Purse.SetBalance(CurrencyTypeEnum.Soft, 1000, GenericOperationSource.DebugConsole);
            Purse.SetBalance(CurrencyTypeEnum.Hard, 1000, GenericOperationSource.DebugConsole);
            GameLoop.Play(1.5);
            Tap(PlaceOf(NextInLine.BuyButtonObject!.Get<Button>()!), rhythm);   // and this one is meant
            Assert.Equal(priced + 1, Line.CurrentTier.Value);
        }
    }

    [Fact]
    public void Who_cannot_pay_is_led_to_the_shop_and_back()
    {
        ComeOn(Running);
        LookFor<EndlessTreasureState>();
        Press(Key.Escape);
        LookFor<MainMenuState>();
        Line.SetCurrentTier(2);   // costs 60 coins
        CoreHub.States.Open<EndlessTreasureState>();
        WaitFor<EndlessTreasureState>();
        GameLoop.Play(1);
        NextInLine.BuyAction.Invoke();
        WaitFor<InAppShopState>();
        Assert.Equal(2, Line.CurrentTier.Value);
        GameLoop.Play(0.5);
        Press(Key.Escape);   // closes the bubble that says what he lacks
        Assert.IsType<InAppShopState>(CoreHub.States.Current);
        Press(Key.Escape);
        WaitFor<EndlessTreasureState>();
        Purse.SetBalance(CurrencyTypeEnum.Soft, 60, GenericOperationSource.DebugConsole);
        GameLoop.Play(1);
        NextInLine.BuyAction.Invoke();
        Assert.Equal((3, 0), (Line.CurrentTier.Value, Purse.GetBalance(CurrencyTypeEnum.Soft)));
    }

    [Fact]
    public void The_window_closes_with_the_season()
    {
        ComeOn(Running);
        LookFor<EndlessTreasureState>();
        Line.SetCurrentTier(5);
        ComeOn(DayAfter);
        GameLoop.Play(1);
        Assert.IsNotType<EndlessTreasureState>(CoreHub.States.Current);
        Assert.Equal((0, false), (Line.CurrentTier.Value, Line.Season.Value.IsActive));
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(Running, 5)]
    [InlineData(NextSeason, 0)]
    [InlineData(DayAfter, 0)]
    public void Closed_meanwhile_a_new_season_begins_with_its_first_chest(string opened, int tier)
    {
        ComeOn(Running);
        Line.SetCurrentTier(5);
        LetSave();
        OpenAgainOn(opened);
        Assert.Equal(tier, Line.CurrentTier.Value);
    }

    /// <summary>Before it or after it, and in a season between.</summary>
    [Theory]
    [InlineData("2030-06-07")]
    [InlineData(DayAfter)]
    [InlineData(NextSeason)]
    public void A_clock_that_is_set_to_and_fro_brings_no_chest_twice(string between)
    {
        ComeOn(Running);
        Line.SetCurrentTier(5);
        SetClock(between);
        Assert.Equal(0, Line.CurrentTier.Value);
        LetSave();
        OpenAgainOn(between);
        SetClock(Running);
        Assert.Equal(5, Line.CurrentTier.Value);
        Line.Collect();
        Line.Refresh();
        Assert.Equal(6, Line.CurrentTier.Value);

        static void SetClock(string day)
        {
            ComeOn(day);
            Line.Refresh();
        }
    }

    [Theory]
    [InlineData("{\"ct\":-3,\"cts\":-3,\"cl\":null}")]
    [InlineData("{\"ct\":2147483647,\"cs\":-7,\"cl\":{\"274\":-8}}")]
    public void A_damaged_record_still_opens(string record)
    {
        ComeOn(Running);
        Newtonsoft.Json.JsonConvert.PopulateObject(record, CoreHub.ContextManager.Get<StorageContext>().Get<EndlessTreasureProgressData>());
        LetSave();
        OpenAgainOn(Running);
        LookFor<EndlessTreasureState>();
        GameLoop.Play(1);
        NextInLine.BuyAction.Invoke();
        Assert.Equal(1, Line.CurrentTier.Value);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_season_that_changes_during_a_level_begins_anew()
    {
        ComeOn(Running);
        Line.SetCurrentTier(5);
        StartLevel(1, 2);
        ComeOn(NextSeason);
        Assert.Equal((0, true), (Line.CurrentTier.Value, Line.Season.Value.IsActive));
    }

    [Fact]
    public void Lots_are_known_by_their_place()
    {
        var trades = Window<DatabasesContext>().TradesDB;
        Assert.Equal(["EndlessTreasure.1", "ETSnake.10"], new[] { trades.EndlessTreasure.Items[0].Id, trades.EndlessTreasure_Snake.Items[^1].Id });
        Assert.Same(Line.GetLot(1), Line.GetLot(1 + 2 * Line.Lots.Count));
    }
}
