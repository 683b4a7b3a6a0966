using System.Linq;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Level;

namespace Game.Tests.Equipment;

public sealed class BuffetTests() : CafeTest(restaurant: 7)
{
    const int Slots = 2, Price = 6;

    BuffetViewPlacement Buffet => Room.Placements.OfType<BuffetViewPlacement>().Single();

    int Portions => Buffet.View.Value!.Animator!.GetInteger("Available");

    Client Send(string id) => AddGuest(id, null, new GoToBuffetWishStep(), Order(ItemCode.Snack7), new BuffetWishStep(), new LeaveWishStep());

    void Refill()
    {
        GiveWaiter(ItemCode.Snack8);
        Tap(Buffet);
        PlayUntil(() => Context.AgentManager.WaiterHands!.Items.Count == 0, "the waiter has filled it");
        Play(0.1);
    }

    [Fact]
    public void Guests_help_themselves_until_nothing_is_left()
    {
        Open(level: 12);
        AddGuest("somebody else", null, new EnterReceptionWishStep(), new TableRequestWishStep());   // or the level would end
        Refill();
        Assert.Equal(Slots, Portions);
        Refill();
        Assert.Equal(Slots, Portions);

        Client[] guests = [Send("Ann"), Send("Ben"), Send("Cy")];
        PlayUntil(() => guests.Count(guest => guest.CurrentWish is LeaveWishStep or null) == Slots, "those who come first have had theirs");
        Play(5);
        Assert.Equal((0, Slots * Price), (Portions, Session.OperationController.Earned.Total));
        var last = guests.Single(guest => guest.CurrentWish is OrderWishStep);

        Refill();
        Assert.Equal(Slots - 1, Portions);   // he has taken his while the waiter was filling
        PlayUntil(() => last.CurrentWish is LeaveWishStep or null, "the last one goes");
        Assert.Equal(3 * Price, Session.OperationController.Earned.Total);
        Assert.Empty(Errors);
    }

    [Fact]
    public void It_is_full_when_the_places_are_filled_that_it_has_got_since_the_menu_opened()
    {
        Open(level: 12, SessionState.Hold);
        Cafe.EquipmentDB.Get<BuffetConfig>()!.SetActiveLevel(1);
        Context.SetState(SessionState.Play);
        LetSomebodyWait();
        Refill();
        Assert.Equal((Slots + 1, Slots + 1), (Portions, Buffet.View.Value!.Animator!.GetInteger("Slots")));
    }

    [Fact]
    public void Without_fruit_the_waiter_can_only_say_what_he_needs()
    {
        Open(level: 12);
        AddGuest("somebody else", null, new EnterReceptionWishStep(), new TableRequestWishStep());
        BaseItemConfig[] missing = [];
        Events.OnItemsTaken.AddListener(needed => { missing = [.. needed.Items]; });
        Tap(Buffet);
        PlayUntil(() => missing.Length > 0, "he asks for it");
        Assert.Equal([ItemCode.Snack8], missing.Select(item => item.Code));
        Play(1.5);
        Assert.Equal((0, false), (Portions, Context.AgentManager.IsBusy(Game.Config.AgentType.Waiter)));
    }
}
