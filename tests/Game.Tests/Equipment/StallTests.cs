using System.Linq;
using Engine;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Level;

namespace Game.Tests.Equipment;

public sealed class StallTests() : CafeTest(Assets.Load<RestaurantDB>("databases/places")!.GetRestaurant(1)!)
{
    StallViewPlacement Stall => Room.Placements.OfType<StallViewPlacement>().Single();

    Client Send(string id, params WishStep[] orders) => AddGuest(id, null, [new GoToStallWishStep(), .. orders, new StallOutWish(), new LeaveWishStep()]);

    [Fact]
    public void The_waffle_iron_bakes_for_all_its_places_at_once_and_tells_so_once()
    {
        var baked = 0;
        Events.OnItemProduced.AddListener(product => baked += product.Item == ItemCode.Food1 ? 1 : 0);
        Open();
        Send("Ann", Order(ItemCode.Drink1));
        var iron = Room.Placements.OfType<ProductionMachineViewPlacement>().Single(machine => machine.ProductCode == ItemCode.Food1);
        Play(3.2);
        Assert.Equal((1, 2), (baked, iron.View.Value!.Animator!.GetInteger("Available")));
        Play(10);
        Assert.Equal((1, 2, false), (baked, iron.View.Value!.Animator!.GetInteger("Available"), iron.IsWorking.Value));
    }

    [Fact]
    public void The_first_in_line_gets_all_his_orders_and_then_the_next()
    {
        Open();
        var ann = Send("Ann", new OrderWishStep([Item(ItemCode.Drink1)], 0, 2) { Timeout = Minutes }, new OrderWishStep([Item(ItemCode.Food1)], 1, 2) { Timeout = Minutes });
        var ben = Send("Ben", Order(ItemCode.Drink1, ItemCode.Food1));
        PlayUntil(() => ann.CurrentWish is OrderWishStep && ben.CurrentWish is OrderWishStep, "both stand in line");
        Play(5);
        var (first, second) = ann.Transform.Position.X > ben.Transform.Position.X ? (ann, ben) : (ben, ann);
        var place = Waiter.Transform.Position;
        second.View.ProcessClick();   // he has to wait
        Play(2);
        Assert.Equal(place, Waiter.Transform.Position);

        for (var visits = 0; visits < 3; visits++)
        {
            var missing = new[] { first, second }.Select(guest => guest.CurrentWish).OfType<OrderWishStep>().First().RemainingItems;
            foreach (var item in missing)
                GiveWaiter(item.Code);
            Tap(Stall);
            PlayUntil(() => Context.AgentManager.WaiterHands!.Items.Count == 0, "the waiter has handed it over");
            Play(1);
        }
        Assert.Equal((true, true, 2 * (6 + 10)), (ann.CurrentWish is LeaveWishStep or null, ben.CurrentWish is LeaveWishStep or null, Session.OperationController.Earned.Total));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_stands_there_before_the_level_orders_when_it_begins()
    {
        Open(state: SessionState.Hold);
        var guest = AddGuest("guest", null, new GoToStallWishStep { PlaceImmediately = true }, new ReadyWishStep(), Order(ItemCode.Drink1), new StallOutWish(), new LeaveWishStep());
        Play(0.3);
        Assert.IsType<ReadyWishStep>(guest.CurrentWish);
        Assert.Equal(Stall.GetLineCoordinates(0).Position.X, guest.Transform.Position.X, 0.01f);
        Play(2);
        Context.SetState(SessionState.Play);
        Play(0.2);
        Assert.IsType<OrderWishStep>(guest.CurrentWish);
    }
}
