using System.Linq;
using System.Threading;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.Progression;

namespace Game.Tests.Equipment;

public sealed class TableTests : CafeTest
{
    readonly List<string> _told = [];

    void Listen()
    {
        Events.OnNoFreeTables.AddListener(request => _told.Add($"no table for {request.GroupSize}"));
        Events.OnTableFliesSpawn.AddListener(flies => _told.Add($"flies at {flies.Table.Name}"));
        Events.OnTableCleaned.AddListener(cleaned => _told.Add($"{cleaned.Table.Name} is clean"));
        Events.OnItemsTaken.AddListener(missing => _told.Add($"needs {string.Join(", ", missing.Items.Select(item => item.Code))}"));
    }

    /// <summary>Sits at a table from the beginning.</summary>
    Client Seat(string id, ClientGroup? group, params WishStep[] wishes) =>
        AddGuest(id, group, [new AutoTableWishStep { TraitRuntimeId = 1 }, new GoToTableWishStep { PlaceImmediately = true }, .. wishes, new TableOutWish(), new LeaveWishStep()]);

    void SendWaiterJustBeforeEndOf(TableIdleWishStep reading)
    {
        Play(1);
        Tap(Table("TableDouble1"));   // far too early, but he stays there
        PlayUntil(() => reading.ActiveTimer is { Remaining: < 0.6 }, "the guest has nearly finished reading");
        Tap(Table("TableDouble1"));
    }

    [Fact]
    public void Guests_wait_as_much_longer_at_a_better_table_and_desk_as_the_kitchen_promises()
    {
        var (atTable, atDesk) = (Buy("table"), Buy("reception"));
        Open(level: 7);
        var seated = Seat("Ann", null, Order(ItemCode.Drink1));
        var inLine = LetGuestWaitForTable();
        Assert.Equal((Minutes.Total + atTable, Minutes.Total + atDesk), (PatienceOf(seated), PatienceOf(inLine)));
        Assert.True(atTable > 0 && atDesk > 0);

        static double PatienceOf(Client guest) => Math.Round(guest.CurrentWish!.PatienceTimer!.Profile.Total, 3);

        double Buy(string name)
        {
            var upgrade = Cafe.EnhancementsDB.First(upgrade => upgrade.Name == name);
            foreach (var target in upgrade.Targets)
                target!.SetActiveLevel(1);
            return EnhancementEffectsCalculator.GetLevelParameters(upgrade.GetLevel(1)).First(static value => value.Type == EquipmentParameter.Patience).Value;
        }
    }

    [Fact]
    public void Friends_are_served_in_one_visit_and_get_up_together()
    {
        Open(level: 7);
        Listen();
        var friends = new ClientGroup("friends", ["Ann", "Ben"]);
        var (ann, ben) = (Seat("Ann", friends, Order(ItemCode.Drink1)), Seat("Ben", friends, Order(ItemCode.Food1), new TableIdleWishStep { IdleTime = 5 }));
        Play(1);
        Assert.True(Session.Tables.TryGetClientTable("Ben", out var table, out var seat));
        Assert.Equal((2, TableSlotState.Seated), (Session.Tables.CountSeated(table!.Id), seat));

        Tap(table);
        Play(4);
        Assert.Equal(["needs Drink1"], _told);

        GiveWaiter(ItemCode.Food1);
        GiveWaiter(ItemCode.Drink1);
        Tap(table);
        PlayUntil(() => ann.CurrentWish is TableOutWish && ben.CurrentWish is TableIdleWishStep, "both have eaten");
        Assert.Empty(Context.AgentManager.WaiterHands!.Items);
        Assert.Equal(6 + 10, Session.OperationController.Earned.Total);
        Play(2);
        Assert.True(ann.State.Value.HasFlag(ClientStateFlags.Sitting));
        PlayUntil(() => ann.CurrentWish is not TableOutWish, "Ben has finished");
        Assert.IsNotType<TableOutWish>(ben.CurrentWish);
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(false), InlineData(true)]
    public void Who_brings_something_a_moment_before_it_is_ordered_serves_it(bool hasFriendOrdered)
    {
        Open(level: 7);
        var friends = new ClientGroup("friends", ["Ann", "Ben"]);
        var order = Order(ItemCode.Drink1);
        var reading = new TableIdleWishStep { IdleTime = 6 };
        Seat("Ann", friends, hasFriendOrdered ? Order(ItemCode.Food1) : new TableIdleWishStep { IdleTime = 60 });
        Seat("Ben", friends, reading, order);
        GiveWaiter(ItemCode.Drink1);
        SendWaiterJustBeforeEndOf(reading);
        Play(1.5);
        Assert.Equal((true, false), (order.IsComplete, Context.AgentManager.IsBusy(AgentType.Waiter)));
    }

    [Fact]
    public void Who_brings_the_cloth_a_moment_before_the_guest_gets_up_cleans_the_table()
    {
        Open(level: 7);
        Listen();
        LetSomebodyWait();
        var reading = new TableIdleWishStep { IdleTime = 6 };
        Seat("guest", null, reading);
        GiveWaiter(ItemCode.Cleaner);
        SendWaiterJustBeforeEndOf(reading);
        Play(6);
        Assert.Equal(["TableDouble1 is clean"], _told);
        Assert.False(Context.AgentManager.IsBusy(AgentType.Waiter));
    }

    [Fact]
    public void Nobody_waits_at_the_table_for_a_friend_who_never_comes()
    {
        Open();
        LetSomebodyWait();
        var table = Table("TableDouble1");
        var ann = Seat("Ann", new("friends", ["Ann", "Ben"]), new TableIdleWishStep { IdleTime = 1 });
        PlayUntil(() => StateOf(table) == CleanState.Dirty, "Ann leaves her plate");
        Assert.IsNotType<TableOutWish>(ann.CurrentWish);
    }

    [Fact]
    public void Dirt_draws_flies_until_the_waiter_brings_the_cloth()
    {
        Open();
        Listen();
        LetSomebodyWait();
        var table = Table("TableDouble1");
        Seat("guest", null, new TableIdleWishStep { IdleTime = 1 });
        PlayUntil(() => StateOf(table) == CleanState.Dirty, "the guest leaves his plate");
        Play(23);
        Assert.Empty(_told);
        Play(2);
        Assert.Equal(["flies at TableDouble1"], _told);
        Assert.Equal(CleanState.Stained, StateOf(table));

        Tap(table);
        Play(5);
        Assert.Equal("needs Cleaner", _told[^1]);
        GiveWaiter(ItemCode.Cleaner);
        Tap(table);
        PlayUntil(() => StateOf(table) == CleanState.Cleaning, "the waiter cleans");
        Assert.Empty(Context.AgentManager.WaiterHands!.Items);
        Events.OnInstantCleanRequest.Invoke();
        Play(5);
        Assert.Equal(CleanState.Clean, StateOf(table));
        Assert.Single(_told, "TableDouble1 is clean");
        Assert.False(Context.AgentManager.IsBusy(Game.Config.AgentType.Waiter));
    }

    [Fact]
    public void A_waiter_who_is_called_away_before_he_cleans_does_not_keep_flies_off()
    {
        Open();
        Listen();
        LetSomebodyWait();
        var table = Table("TableDouble1");
        Seat("guest", null);
        PlayUntil(() => StateOf(table) == CleanState.Dirty, "the guest leaves his plate");
        GiveWaiter(ItemCode.Cleaner);
        Tap(table);
        for (var step = 0; step < 1000 && !Context.AgentManager.IsBusy(Game.Config.AgentType.Waiter); step++)
            Play(Step);
        Context.AgentManager.Stop(emptyHands: true);
        Play(30);
        Assert.Equal(["flies at TableDouble1"], _told);
    }

    [Theory]
    [InlineData(1, 1, true)]
    [InlineData(1, 3, false)]    // no table has three seats
    [InlineData(2, 1, true)]     // the small one is open now
    public void A_table_is_offered_when_it_is_there_and_large_enough(int level, int guests, bool isOffered)
    {
        Open(level);
        Listen();
        string[] ids = [.. Enumerable.Range(0, guests).Select(i => $"guest {i}")];
        Events.OnTableRequest.Invoke(new(ids[0], ids, default));
        Play(0.1);
        var offered = Room.Placements.OfType<TableViewPlacement>().Count(t => t.View.Value?.Animator!.GetBool("IsHighlighted") ?? false);
        Assert.Equal(isOffered ? level : 0, offered);
        Assert.Equal(isOffered ? [] : [$"no table for {guests}"], _told);
    }

    [Theory]
    [InlineData(true), InlineData(false)]
    public void A_table_that_is_being_wiped_is_offered_and_can_be_chosen_before_it_is_clean(bool isTappedAtOnce)
    {
        Open();
        LetGuestWaitForTable();
        var table = Table("TableDouble1");
        Wipe(table);
        Listen();
        Events.OnTableRequest.Invoke(new("guest", null, default));
        Play(0.1);
        Assert.Equal((CleanState.Cleaning, true), (StateOf(table), IsOffered(table)));
        if (isTappedAtOnce)
            Tap(table);
        PlayUntil(() => StateOf(table) == CleanState.Clean, "the table is clean");
        Assert.Equal(isTappedAtOnce, Session.Tables.TryGetClientTable("guest", out _, out _));
        if (!isTappedAtOnce)
            Tap(table);
        Play(0.2);
        Assert.True(Session.Tables.TryGetClientTable("guest", out _, out _));
        Assert.Equal(["TableDouble1 is clean"], _told);
        Assert.False(IsOffered(table));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Only_the_table_that_was_chosen_while_it_is_wiped_still_calls_for_attention_but_another_can_be_taken()
    {
        Open(level: 2);
        LetGuestWaitForTable();
        var table = Table("TableDouble1");
        var other = Room.Placements.OfType<TableViewPlacement>().First(other => other != table && other.IsViewInstantiated);
        Wipe(table);
        Events.OnTableRequest.Invoke(new("guest", null, default));
        Play(0.1);
        Assert.Equal((true, true), (IsOffered(table), IsOffered(other)));
        Tap(table);
        Play(0.1);
        Assert.Equal((true, false), (IsOffered(table), IsOffered(other)));
        Tap(other);
        Play(5);
        Assert.True(Session.Tables.TryGetClientTable("guest", out var given, out _));
        Assert.Same(other, given);
    }

    /// <summary>One table is being wiped while the player chooses, and the waiter has a cloth for the other one.</summary>
    [Theory]
    [InlineData("wiped, dirty", "wiped"), InlineData("dirty, wiped", "wiped"), InlineData("wiped, wiped, dirty, dirty", "wiped")]
    [InlineData("dirty, dirty", "dirty")]
    public void Who_has_chosen_a_table_for_a_guest_taps_a_dirty_one_to_have_it_wiped(string taps, string given)
    {
        Open(level: 2);
        var tables = new Dictionary<string, TableViewPlacement> { ["wiped"] = Table("TableDouble1"), ["dirty"] = Table("TableSingle1") };
        AddGuest("earlier", null, new AutoTableWishStep { AutoTableId = tables["dirty"].Id }, new GoToTableWishStep { PlaceImmediately = true }, new TableOutWish(), new LeaveWishStep());
        LetGuestWaitForTable();
        Wipe(tables["wiped"]);
        GiveWaiter(ItemCode.Cleaner);
        Events.OnTableRequest.Invoke(new("guest", null, default));
        foreach (var name in taps.Split(", "))
        {
            Tap(tables[name]);
            Play(0.1);
        }
        Assert.Equal((CleanState.Cleaning, CleanState.Dirty), (StateOf(tables["wiped"]), StateOf(tables["dirty"])));
        PlayUntil(() => StateOf(tables["dirty"]) == CleanState.Clean, "the waiter wipes the other table, too");
        Play(0.2);
        Assert.True(Session.Tables.TryGetClientTable("guest", out var table, out _));
        Assert.Same(tables[given], table);
        Assert.Empty(Errors);
    }

    public enum Meanwhile { RequestIsCancelled, SomebodyElseAsks, LevelEnds, TableIsTaken }

    [Theory]
    [InlineData(Meanwhile.RequestIsCancelled, false)]
    [InlineData(Meanwhile.SomebodyElseAsks, false)]
    [InlineData(Meanwhile.LevelEnds, false)]
    [InlineData(Meanwhile.TableIsTaken, true)]
    public void Nobody_waits_any_longer_for_a_table_that_is_being_wiped_when(Meanwhile what, bool isRefused)
    {
        Open();
        LetGuestWaitForTable();
        var table = Table("TableDouble1");
        Wipe(table);
        Listen();
        using var request = new CancellationTokenSource();
        Events.OnTableRequest.Invoke(new("guest", null, request.Token));
        Tap(table);
        Play(0.1);
        Assert.True(IsOffered(table));
        switch (what)
        {
            case Meanwhile.RequestIsCancelled:
                request.Cancel();
                break;
            case Meanwhile.SomebodyElseAsks:
                Events.OnTableRequest.Invoke(new("another", null, default));
                break;
            case Meanwhile.LevelEnds:
                Session.FinishLevel("test", LevelEndReason.DebugAction);
                break;
            case Meanwhile.TableIsTaken:
                Events.OnInstantCleanRequest.Invoke();
                Seat("faster", null, new TableIdleWishStep { IdleTime = 100 });
                break;
        }
        Play(5);
        Assert.False(Session.Tables.TryGetClientTable("guest", out _, out _));
        Assert.Equal(isRefused, _told.Contains("no table for 1"));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Steps_in_which_a_seat_is_kept_and_another_guest_waits_for_a_table_allocate_nothing()
    {
        Open(level: 3);
        var friends = new ClientGroup("friends", ["Ann", "Ben"]);
        var ann = AddGuest("Ann", friends, Visit());
        PlayUntil(() => ann.CurrentWish is TableRequestWishStep, "Ann stands in line");
        AddGuest("Ben", friends, Visit());
        Events.OnTableRequest.Invoke(new("Ann", friends.MemberIds, default));
        Tap(Table("TableDouble1"));
        Play(0.2);
        Events.OnTableRequest.Invoke(new("another", null, default));
        Play(0.1);
        Assert.True(Session.Tables.TryGetClientTable("Ben", out _, out var seat));
        Assert.Equal(TableSlotState.WaitingForClient, seat);
        Assert.Equal(0, Allocation.By(() => Session.FixedTick(0)));
    }

    [Fact]
    public void Who_loses_his_patience_gives_the_table_back()
    {
        Open();
        var guest = AddGuest(Visit());
        Events.OnTableSelected.AddListener(_ => guest.CurrentWish!.PatienceTimer!.Expire());
        PlayUntil(() => guest.CurrentWish is TableRequestWishStep, "the guest stands in line");
        Tap(Desk());
        Play(5);
        Tap(Table("TableDouble1"));
        Play(0.2);
        var occupied = new List<TableViewPlacement>();
        Session.Tables.GetTablesByOccupancy(occupied, isOccupied: true);
        Assert.Empty(occupied);
        Play(3);
        Assert.IsNotType<TableRequestWishStep>(guest.CurrentWish);
    }

    [Fact]
    public void Who_sits_in_the_idle_restaurant_orders_when_the_level_begins()
    {
        Open(level: 3, state: SessionState.Hold);
        var guest = Seat("guest", null, new ReadyWishStep(), Order(ItemCode.Drink1));
        Play(5);
        Assert.IsType<ReadyWishStep>(guest.CurrentWish);
        Assert.True(guest.State.Value.HasFlag(ClientStateFlags.SittingAtTable));
        Context.SetState(SessionState.Play);
        Play(0.2);
        Assert.IsType<OrderWishStep>(guest.CurrentWish);
    }

    [Fact]
    public void When_the_level_is_over_everybody_is_gone_and_the_tables_are_clean()
    {
        Open(level: 3);
        Listen();
        Seat("guest", null, Order(ItemCode.Drink1));
        AddGuest("another", null, Visit());
        Play(5);
        Session.FinishLevel("test", LevelEndReason.DebugAction);
        Play(1);
        var busy = new List<TableViewPlacement>();
        Session.Tables.GetTablesByOccupancy(busy, isOccupied: true);
        Assert.Empty(busy);
        Session.Tables.GetTablesByCleanState(busy, CleanState.Dirty, CleanState.Stained, CleanState.Cleaning);
        Assert.Empty(busy);
        Context.StopSession();
        Assert.Empty(CountdownTimer.All);
        Assert.Empty(Errors);
    }
}
