using System.Linq;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.World;

namespace Game.Tests.Equipment;

/// <summary>For whom a tap on a table is: the guest at the desk, or the waiter.</summary>
public sealed class TableTapTests : CafeTest
{
    /// <summary>Who the tap is for, by what the table is like and what goes on at the desk. With "both" the waiter wipes it for the guest.</summary>
    const string Rules = """
        the table is            | nobody is asked | the desk was just tapped | a guest is asked | another table is chosen for him
        free                    | waiter | guest  | guest  | guest
        taken                   | waiter | waiter | waiter | waiter
        too small               | waiter | waiter | waiter | waiter
        being wiped             | waiter | guest  | guest  | guest
        dirty                   | waiter | waiter | waiter | waiter
        dirty, cloth            | waiter | both   | both   | waiter
        dirty, cloth, tap       | waiter | guest  | guest  | waiter
        dirty, cart, tap        | waiter | guest  | guest  | waiter
        dirty, full, cart, tap  | waiter | guest  | guest  | waiter
        """;

    public static IEnumerable<object[]> All => from line in Rules.Split('\n').Skip(1)
        let cells = line.Split('|', StringSplitOptions.TrimEntries) from desk in Enumerable.Range(1, 4) select new object[] { cells[0], desk, cells[desk] };

    IReadOnlyCollection<AgentTask> _errands = [];

    [Theory, MemberData(nameof(All))]
    public void A_tap_on_a_table_is_for_the_guest_if_he_can_have_it_and_else_for_the_waiter(string state, int desk, string follows)
    {
        Open(level: 2);
        Events.OnServentaQueueChanged.AddListener(change => _errands = change.Agent == AgentType.Waiter ? change.Queue : _errands);
        var (table, other) = (Table("TableSingle1"), Table("TableDouble1"));
        var friends = state == "too small" ? new ClientGroup("friends", ["guest", "friend"]) : null;
        foreach (var id in friends?.MemberIds ?? ["guest"])
            AddGuest(id, friends, Visit(new TableIdleWishStep { IdleTime = 300 }));
        if (state == "taken" || state.StartsWith("dirty"))
            AddGuest("eater", null, [new AutoTableWishStep { AutoTableId = table.Id }, new GoToTableWishStep { PlaceImmediately = true },
                .. state == "taken" ? [Order(ItemCode.Drink1)] : Array.Empty<WishStep>(), new TableOutWish(), new LeaveWishStep()]);
        Play(20);
        if (desk == 4)
            Wipe(other);
        else if (state == "being wiped")
            Wipe(table);
        else
            Waiter.SetPosition(Room.Transform.Find("WaiterStart")!.Position);
        foreach (var act in state.Split(", "))
        {
            if (act is "cloth" or "full")
                GiveWaiter(ItemCode.Cleaner);
            if (act == "full")
                GiveWaiter(ItemCode.Drink1);   // so the way to the cart is in vain
            else if (act == "cart")
                Tap(Machine("CleanerStorage"));
            else if (act == "tap")
                Tap(table);
            Play(Step);
        }
        if (desk > 2)
            Administrator.SetPosition(Desk().GetAgentCoordinates().Position);
        if (desk > 1)
            Tap(Desk());
        Play(0.1);
        if (desk == 4)
            Tap(other);
        Play(0.1);
        var before = Errands();
        Tap(table);
        Play(0.1);
        var isWaiterSent = Errands() > before;
        Play(20);
        var isGiven = Session.Tables.TryGetClientTable("guest", out var given, out _) && given == table;
        Assert.Equal(follows, (isWaiterSent, isGiven) switch { (true, true) => "both", (true, false) => "waiter", (false, true) => "guest", _ => "nobody" });

        int Errands() => _errands.Count(task => task.Target == table);
    }

    [Theory, InlineData(0), InlineData(1), InlineData(3)]
    public void A_dirty_table_that_is_tapped_for_a_guest_is_kept_for_him_whatever_the_waiter_has_to_do_first(int errands)
    {
        Open(level: 7);
        string[] places = ["TableDouble1", "TableSingle1", "TableSingle2"];
        foreach (var name in places)
            AddGuest(name, null, [new AutoTableWishStep { AutoTableId = Table(name).Id }, new GoToTableWishStep { PlaceImmediately = true },
                .. name == places[0] ? Array.Empty<WishStep>() : [new TableIdleWishStep { IdleTime = 300 }], new TableOutWish(), new LeaveWishStep()]);
        AddGuest("guest", null, Visit(new TableIdleWishStep { IdleTime = 300 }));
        Play(20);
        GiveWaiter(ItemCode.Cleaner);
        foreach (var errand in new Action[] { () => Tap(Machine("CoffeeMachine")), () => Tap(Table(places[1])), () => Tap(Table(places[2])) }.Take(errands))
            errand();
        Tap(Desk());
        Play(0.1);
        Tap(Table(places[0]));
        Play(20);
        Assert.True(Session.Tables.TryGetClientTable("guest", out var given, out _) && given == Table(places[0]));
    }
}
