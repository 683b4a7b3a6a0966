using System.Linq;
using Game.Clients;
using Game.Config;
using Game.Equipment;

namespace Game.Tests.Equipment;

public sealed class SnackMachineTests() : CafeTest(restaurant: 2)
{
    VendingViewPlacement Snacks => Room.Placements.OfType<VendingViewPlacement>().Single();

    Client Send(string id) => AddGuest(id, null, new VendingReturnWishStep(), Order(ItemCode.Snack9), new VendingWishStep(), new LeaveWishStep());

    [Fact]
    public void The_waiter_presses_the_button_for_one_guest_after_the_other()
    {
        Open(level: 40);
        var (ann, ben) = (Send("Ann"), Send("Ben"));
        PlayUntil(() => ann.CurrentWish is OrderWishStep && ben.CurrentWish is OrderWishStep, "both stand in line");
        Tap(Snacks);
        PlayUntil(() => Session.OperationController.Earned.Total > 0, "somebody has paid");
        Play(1);
        Assert.Equal(7, Session.OperationController.Earned.Total);
        Assert.Equal((true, true), (ann.CurrentWish is LeaveWishStep or null, ben.CurrentWish is OrderWishStep));

        Tap(Snacks);
        Tap(Snacks);   // nobody is left for the second visit
        PlayUntil(() => ben.CurrentWish is LeaveWishStep or null, "the other one goes, too");
        Play(3);
        Assert.Equal(14, Session.OperationController.Earned.Total);
        Assert.False(Context.AgentManager.IsBusy(AgentType.Waiter));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_guest_whose_waiter_is_called_away_waits_on()
    {
        Open(level: 40);
        var guest = Send("guest");
        PlayUntil(() => guest.CurrentWish is OrderWishStep, "he stands in line");
        Tap(Snacks);
        for (var step = 0; step < 1000 && !Context.AgentManager.IsBusy(AgentType.Waiter); step++)
            Play(Step);
        Play(0.2);
        Context.AgentManager.Stop(emptyHands: true);
        var left = guest.CurrentWish!.PatienceTimer!.Remaining;
        Play(1);
        Assert.Equal((left - 1, 0), (guest.CurrentWish.PatienceTimer.Remaining, Session.OperationController.Earned.Total), (a, b) => Math.Abs(a.Item1 - b.Item1) < 0.05 && a.Item2 == b.Item2);
    }

    [Fact]
    public void Who_waits_too_long_goes_without_paying()
    {
        Open(level: 40);
        var guest = Send("guest");
        guest.Wishes[1].Timeout = new(0, 0, 1, 1, 1);
        PlayUntil(() => guest.CurrentWish is LeaveWishStep or null, "he gives up");
        Assert.Equal((WishStep.Outcome.Failed, 0), (guest.Wishes[1].Result!.Outcome, Session.OperationController.Earned.Total));
    }
}
