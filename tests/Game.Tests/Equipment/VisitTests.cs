using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Models;

namespace Game.Tests.Equipment;

public sealed class VisitTests : CafeTest
{
    [Fact]
    public void A_guest_comes_sits_eats_pays_and_leaves()
    {
        Open(level: 3);
        var guest = AddGuest([.. Visit(new TableIdleWishStep { IdleTime = 1 }, Order(ItemCode.Drink1))]);
        var table = Table("TableDouble1");

        PlayUntil(() => guest.CurrentWish is TableRequestWishStep, "the guest stands in line");
        Tap(Desk());
        Play(5);
        Assert.True(table.View.Value!.Animator!.GetBool("IsHighlighted"));
        Tap(table);
        PlayUntil(() => guest.CurrentWish is OrderWishStep, "the guest orders");
        Assert.Equal(2, Session.OperationController.Earned.Get(GenericOperationSource.ReceptionTableSelect));
        Assert.Equal(ClientStateFlags.SittingAtTable | ClientStateFlags.HasOrder, guest.State.Value);

        Tap(Machine("CoffeeMachine"));
        Tap(table);
        PlayUntil(() => guest.CurrentWish is ReceptionPayWish, "the guest wants to pay");
        Assert.Equal(6, Session.OperationController.Earned.Get(GenericOperationSource.WishOrderCompleted));
        Assert.Equal((int)CleanState.Dirty, table.View.Value.Animator.GetInteger("TableState"));

        Tap(Desk("ReceptionOut"));
        PlayUntil(() => guest.CurrentWish is LeaveWishStep or null, "the guest leaves");
        Assert.Equal(3, Session.OperationController.Earned.Get(GenericOperationSource.ReceptionFinalTips));
        Assert.False(Session.OperationController.HasOpenTransactions);
        Assert.Empty(Errors);
    }
}
