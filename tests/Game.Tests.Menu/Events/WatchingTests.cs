using Engine;
using Game.Events;
using Game.Models;
using Game.Progression;
using Game.Ui;
using SVCore;

namespace Game.Tests.Events;

/// <summary>The player cannot tap while something is being shown to him, and something else opens over it.</summary>
public sealed class WatchingTests : MenuEventTest
{
    static bool IsInputOff => !CoreHub.Input.InputEnabled;

    /// <summary>Asks something that stops the time of the game, such as which of two saves to keep.</summary>
    static void AskSomething() => Dialogs.TellAsync(LocKeys.Common.NoInternetMessage, pauseGame: true).Forget();

    static void OpenSettings() => CoreHub.States.Open<SettingsState>();

    static void GiveReward() => RewardState.Show(
        new(RewardState.MakeEntries([new(new CurrencyRewardConfig(), new())]), RewardSource.LevelCompletion));

    /// <summary>The player presses Escape, as often as it takes, when all that is shown has long been over.</summary>
    static void CloseWhatHasOpened<T>() where T : BaseState
    {
        GameLoop.Play(8);
        Assert.IsNotType<T>(CoreHub.States.Current);
        for (var i = 0; i < 8; i++)
        {
            if (CoreHub.States.Current is not T)
                Press(Key.Escape);
            GameLoop.Play(1.5);
        }
        Assert.IsType<T>(CoreHub.States.Current);
    }

    public static TheoryData<Action, double> Interruptions()
    {
        var cases = new TheoryData<Action, double>();
        foreach (var open in (Action[])[AskSomething, OpenSettings, GiveReward])
            foreach (var second in (double[])[0.1, 1.5, 2.4])   // plates come, fly, and fill their bar
                cases.Add(open, second);
        return cases;
    }

    /// <summary>The menu while plates are being collected, which has been told already.</summary>
    static void ComeWhenPlatesAreCollected()
    {
        ComeOn("2030-06-13");
        LookFor<CollectableEventState>();
        GameLoop.Play(1);
        Press(Key.Escape);
        LookFor<MainMenuState>();
    }

    [Fact]
    public void A_finger_on_a_button_does_not_open_its_window_over_plates_that_begin_to_fly()
    {
        ComeWhenPlatesAreCollected();
        GameLoop.Play(1);
        var button = (RectTransform)Window<UIMainMenuContext>().Transform.Find("Top/Settings")!;
        var place = button.GetInParents<Canvas>()!.ViewCamera!.WorldToScreen(button.ToWorldPoint(new(button.Rect.Center, 0)));
        DeviceEvents.Add(new(DeviceEventKind.MouseDown) { Position = new(place.X, place.Y) });
        GameLoop.Play(0.1);
        CoreHub.Models.Get<CollectableEventsModel>().AddPoints(3, GenericOperationSource.DebugConsole);
        GameLoop.Play(0.3);
        DeviceEvents.Add(new(DeviceEventKind.MouseUp) { Position = new(place.X, place.Y) });
        GameLoop.Play(0.1);
        Assert.IsType<ItemTransferState>(CoreHub.States.Current);
        GameLoop.Play(6);
        Assert.IsType<MainMenuState>(CoreHub.States.Current);
        Assert.False(IsInputOff);
    }

    [Theory]
    [MemberData(nameof(Interruptions))]
    public void What_opens_while_plates_fly_can_be_closed(Action open, double second)
    {
        ComeWhenPlatesAreCollected();
        var plates = CoreHub.Models.Get<CollectableEventsModel>();
        plates.AddPoints(10, GenericOperationSource.DebugConsole);
        GameLoop.Play(second);
        Assert.True(IsInputOff);
        open();
        CloseWhatHasOpened<MainMenuState>();
        Assert.Equal((1, 0, false), (plates.CurrentTier.Value, plates.PendingPoints.Value, IsInputOff));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_window_that_opens_by_itself_can_be_closed_though_another_one_already_waits()
    {
        var lastJob = 0;
        CoreHub.GameScheduler.Schedule(() => Dialogs.TellAsync(LocKeys.Common.NoInternetMessage), 1);
        WaitFor<CustomDialogState>();
        CoreHub.GameScheduler.Schedule(() => Task.FromResult(lastJob++), 2, ScheduledTaskFlags.BlockInputUntilExecution);
        CloseWhatHasOpened<MainMenuState>();
        Assert.Equal((1, false), (lastJob, IsInputOff));
    }

    [Fact]
    public void Who_forgets_to_give_the_input_back_loses_it_after_a_while()
    {
        CoreHub.Input.Disable("a lazy widget");
        GameLoop.Play(9);
        Assert.True(IsInputOff);
        GameLoop.Play(2);
        Assert.False(IsInputOff);
        Assert.Contains("a lazy widget", Assert.Single(Errors));

        StartLevel(1, 2);
        CoreHub.Input.Disable("a level that shows something");
        GameLoop.Play(15);
        Assert.True(IsInputOff);
    }
}
