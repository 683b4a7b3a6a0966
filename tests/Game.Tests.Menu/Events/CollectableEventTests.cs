using System.Linq;
using Engine;
using Game.Config;
using Game.Events;
using Game.Models;
using Game.Progression;
using Game.Ui;
using SVCore;

namespace Game.Tests.Events;

/// <summary>Plates run from the 13th of June 2030 to the 16th, likes from the 6th to the 9th and from the 20th to the 23rd.</summary>
public sealed class CollectableEventTests : MenuEventTest
{
    const GenericOperationSource Reason = GenericOperationSource.DebugConsole;

    static CollectableEventsModel Event => CoreHub.Models.Get<CollectableEventsModel>();

    static CollectableEventsConfig Config => Window<DatabasesContext>().CollectableEventsConfig;

    /// <summary>Taps through what is shown, and tells it.</summary>
    static string TakeRewards()
    {
        LookFor<RewardState>();
        var shown = Write(CoreHub.States.Get<RewardState>().GetData().Entries.Select(static entry => entry.Reward));
        for (var i = 0; i < 20 && CoreHub.States.Current is RewardState; i++)
        {
            GameLoop.Play(1);
            Press(Key.Escape);
        }
        LookFor<MainMenuState>();
        return shown;
    }

    /// <summary>A new event shows itself first.</summary>
    static void CloseNews()
    {
        LookFor<CollectableEventState>();
        GameLoop.Play(1);
        Press(Key.Escape);
        LookFor<MainMenuState>();
        PassLevel();
    }

    [Theory]
    [InlineData(0, 35, 2, 30)]
    [InlineData(0, 55, 3, 55)]
    [InlineData(0, 9, 0, 0)]
    [InlineData(11, 1000, 12, 135)]
    [InlineData(12, 1000, 12, 0)]
    public void Items_buy_steps_one_after_the_other(int tier, int items, int reached, int spent) =>
        Assert.Equal(new(tier, reached, spent), Config.GetEvent(CompetitiveEventKind.Plates)!.ComputeProgress(tier, items));

    [Fact]
    public void Plates_fly_in_and_their_prizes_are_given_once_and_shown_together()
    {
        ComeOn("2030-06-13");
        CloseNews();
        Event.AddPoints(35, Reason);
        Assert.Equal("Soft:40 Hard:8", TakeRewards());
        GameLoop.Play(5);
        Assert.Equal((2, 5, 0), (Event.CurrentTier.Value, Event.Points.Value, Event.PendingPoints.Value));
        Assert.Equal((40, 8), (Purse.GetBalance(CurrencyTypeEnum.Soft), Purse.GetBalance(CurrencyTypeEnum.Hard)));
        Assert.Equal((true, true, false), (Event.CollectedTiers.IsCollected(0), Event.CollectedTiers.IsCollected(1), Event.CollectedTiers.IsCollected(2)));
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData("2030-06-13", "4\u00a0d")]
    [InlineData("2030-06-15", "2\u00a0d")]
    [InlineData("2030-06-16", "12\u00a0h")]
    public void The_menu_says_how_long_a_like_hunt_still_runs(string day, string left)
    {
        ComeOn(day);
        CloseNews();
        var widget = Window<UIMainMenuContext>().GetAllInChildren<CollectableEventWidget>().Single();
        Assert.Equal($"{left}, 0/10", string.Join(", ", widget.GetAllInChildren<Text>().Select(static text => text.Content)));
    }

    /// <summary>At any moment of the show.</summary>
    [Theory]
    [InlineData(0.5)]
    [InlineData(2)]
    [InlineData(4)]
    [InlineData(9)]
    public void Closed_in_the_middle_nothing_is_lost_and_nothing_comes_twice(double seconds)
    {
        ComeOn("2030-06-13");
        CloseNews();
        Event.AddPoints(10, Reason);
        LetSave();
        GameLoop.Play(seconds);
        LetSave();
        OpenAgainOn("2030-06-13");
        if (Event.CurrentTier.Value == 0)
            Assert.Equal("Soft:40", TakeRewards());
        Assert.Equal((1, 0, 40), (Event.CurrentTier.Value, Event.Points.Value + Event.PendingPoints.Value, Purse.GetBalance(CurrencyTypeEnum.Soft)));
    }

    /// <summary>35 plates have paid for two steps when the event ends.</summary>
    [Theory]
    [InlineData("2030-06-18")]   // nothing runs
    [InlineData("2030-06-20")]   // likes
    [InlineData("2030-06-27")]   // plates again
    public void What_was_earned_and_not_taken_is_offered_at_the_next_start(string opened)
    {
        ComeOn("2030-06-16");
        Event.AddPoints(35, Reason);
        LetSave();
        OpenAgainOn(opened);
        Assert.Equal("Hard:8 Soft:40", string.Join(" ", TakeRewards().Split(' ').Order()));
        LetSave();
        OpenAgainOn(opened);
        GameLoop.Play(5);
        Assert.IsNotType<RewardState>(CoreHub.States.Current);
        Assert.Equal((0, 0, 40, 8), (Event.CurrentTier.Value, Event.Points.Value + Event.PendingPoints.Value, Purse.GetBalance(CurrencyTypeEnum.Soft), Purse.GetBalance(CurrencyTypeEnum.Hard)));
        Assert.Empty(Errors);
    }

    /// <summary>35 plates pay for two steps. Whether the player has seen that or not, he gets their prizes once and keeps the other 5.</summary>
    [Theory]
    [InlineData("2030-06-11", true)]
    [InlineData("2030-06-11", false)]   // nothing runs
    [InlineData("2030-06-08", false)]   // likes
    [InlineData("2030-06-28", false)]   // plates again
    public void A_clock_that_is_set_to_and_fro_brings_no_prize_twice(string between, bool isTaken)
    {
        ComeOn("2030-06-14");
        CloseNews();
        Event.AddPoints(35, Reason);
        if (isTaken)
            TakeRewards();
        SetClock(between);
        Assert.Equal((0, 0), (Event.CurrentTier.Value, Event.Points.Value + Event.PendingPoints.Value));
        LetSave();
        OpenAgainOn(between);
        if (Event.HasPrizes)
            TakeRewards();
        SetClock("2030-06-14");
        GameLoop.Play(5);
        Assert.Equal((2, 5, true, false), (Event.CurrentTier.Value, Event.Points.Value, Event.CollectedTiers.IsCollected(1), Event.HasPrizes));
        Assert.Equal((40, 8), (Purse.GetBalance(CurrencyTypeEnum.Soft), Purse.GetBalance(CurrencyTypeEnum.Hard)));
        Assert.Empty(Errors);

        static void SetClock(string day)
        {
            ComeOn(day);
            Event.Refresh();
        }
    }

    [Fact]
    public void A_damaged_record_still_counts()
    {
        ComeOn("2030-06-14");
        Newtonsoft.Json.JsonConvert.PopulateObject("{\"rs\":null,\"ct\":-4,\"ce\":-9,\"pe\":3}", Window<StorageContext>().Get<CollectableEventSaveData>());
        Newtonsoft.Json.JsonConvert.PopulateObject("{\"r\":{\"Nothing\":5},\"l\":null}", Window<StorageContext>().Get<CollectablePrizesData>());
        LetSave();
        OpenAgainOn("2030-06-14");
        Event.AddPoints(19, Reason);
        Assert.Equal("Soft:40", TakeRewards());
        Assert.Empty(Errors);
    }

    [Fact]
    public void An_event_that_ends_during_a_level_leaves_its_prizes_in_the_menu()
    {
        ComeOn("2030-06-16");
        StartLevel(1, 2);
        Event.AddPoints(12, Reason);
        ComeOn("2030-06-17");
        Assert.Equal((0, true), (Event.PendingPoints.Value, Event.HasPrizes));
        Event.AddPoints(12, Reason);   // too late
        Assert.Equal(0, Event.PendingPoints.Value);
        CoreHub.States.SwitchToMainMenu(addToStack: true);
        Assert.Equal("Soft:40", TakeRewards());
        Assert.False(Event.HasPrizes);
    }

    [Fact]
    public void Things_arrive_once_even_if_nobody_sees_it()
    {
        var arrivals = 0;
        var item = new ItemTransferState.TransferItem(null, 3, new(100, 100, 0), 50);
        item.Arrived += () => arrivals++;
        ItemTransferState.ShowAsync(item, ItemTransferState.TransferMode.Darken, default).Forget();
        WaitFor<ItemTransferState>();
        Assert.Equal(0, arrivals);
        CoreHub.States.SwitchToMainMenu();
        GameLoop.Play(1);
        item.MarkArrived();
        Assert.Equal(1, arrivals);
        WaitFor<MainMenuState>();
        Assert.Empty(Errors);
    }
}
