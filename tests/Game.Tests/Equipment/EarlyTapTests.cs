using System.Linq;
using Engine;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.World;

namespace Game.Tests.Equipment;

/// <summary>What becomes of taps on people, and of those that come a moment before anything can be done.</summary>
public sealed class EarlyTapTests : CafeTest
{
    readonly List<string> _told = [];

    void OpenAndListen(int level = 1)
    {
        Open(level);
        Events.OnTableRequest.AddListener(request => _told.Add($"asks {request.ClientId}"));
        Events.OnNoFreeTables.AddListener(refusal => _told.Add($"no table for {refusal.ClientId}"));
    }

    static Client WaitFor<TWish>(Client guest) where TWish : WishStep
    {
        for (var steps = 0; guest.CurrentWish is not TWish; steps++)
        {
            Assert.True(steps < 60 / Step, $"the guest never comes to {typeof(TWish).Name}");
            Play(Step);
        }
        return guest;
    }

    bool IsAdministratorBusy => Context.AgentManager.IsBusy(AgentType.Admin);

    [Theory]
    [InlineData("guest", 3, "asks guest"), InlineData("guest", 5, ""), InlineData("desk", 3, "asks guest"), InlineData("desk", 5, "")]
    public void A_tap_before_the_guest_is_there_counts_for_four_seconds_in_which_nobody_waits_but_the_tap(string what, double secondsLeft, string told)
    {
        OpenAndListen();
        var guest = AddGuest("guest", null, Visit());
        Play(Step);
        WalkUntil(guest, secondsLeft);
        if (what == "guest")
            guest.View.HearTap();
        else
            Tap(Desk());
        Play(secondsLeft - 0.5);
        Assert.False(IsAdministratorBusy);
        Play(2.5);
        Assert.Equal(told, string.Join(", ", _told));
        Assert.Equal(told != "", IsAdministratorBusy);
    }

    [Fact]
    public void A_tap_on_a_frozen_guest_counts_until_he_has_walked_up_to_the_desk()
    {
        OpenAndListen();
        var guest = AddGuest("guest", null, Visit());
        Play(Step);
        WalkUntil(guest, 3);
        using (Session.GameplayEffects.Request(FreezeKind.Freeze))
        {
            Play(2);
            guest.View.HearTap();
            Play(10);
        }
        Assert.Empty(_told);
        Play(5);
        Assert.Equal(["asks guest"], _told);
    }

    [Theory]
    [InlineData("TableSingle1", "TableDouble1"), InlineData("TableDouble1", "TableSingle1")]
    public void Tables_that_are_tapped_in_one_slow_frame_are_served_in_the_order_of_the_taps(string first, string second)
    {
        Open(level: 2);
        LetSomebodyWait();
        Tap(Table(first));
        Tap(Table(second));
        GameLoop.Tick(0.3f);
        Assert.Same(Table(first), Context.AgentManager.NextErrand(AgentType.Waiter)!.Target);
        Assert.True(Context.AgentManager.GoesTo(AgentType.Waiter, Table(second), by: Table(first)));
    }

    [Theory]
    [InlineData("desk, TableSingle1", "TableSingle1"), InlineData("desk, TableSingle1, TableDouble1", "TableDouble1")]
    [InlineData("TableSingle1, desk", "")]
    public void A_table_that_is_tapped_while_the_tap_on_the_desk_waits_is_for_the_guest_who_comes(string taps, string given)
    {
        OpenAndListen(level: 2);
        var guest = AddGuest("guest", null, Visit());
        Play(Step);
        WalkUntil(guest, 3);
        foreach (var name in taps.Split(", "))
        {
            if (name == "desk")
                Tap(Desk());
            else
                Tap(Table(name));
            Play(0.2);
        }
        Assert.Equal(given == "", Context.AgentManager.HasWork(AgentType.Waiter));
        Play(4);
        Assert.Equal(["asks guest"], _told);
        Assert.Equal(given, TableOf("guest"));
        Assert.Equal(given == "", IsOffered(Table("TableDouble1")));
    }

    string TableOf(string guest) => Session.Tables.TryGetClientTable(guest, out var table, out _) ? table!.Name : "";

    public enum Meanwhile { Nothing, GuestGoes, TableIsTaken, TapGetsTooOld, FriendComesAlong }

    [Theory]
    [InlineData(Meanwhile.Nothing, "guest"), InlineData(Meanwhile.GuestGoes, "next")]
    [InlineData(Meanwhile.TableIsTaken, "faster"), InlineData(Meanwhile.TapGetsTooOld, ""), InlineData(Meanwhile.FriendComesAlong, "")]
    public void A_table_that_was_tapped_early_is_for_whom_the_tap_on_the_desk_serves_if_it_still_fits(Meanwhile what, string owner)
    {
        OpenAndListen(level: 2);
        var table = Table("TableSingle1");
        var friends = new ClientGroup("friends", ["guest", "next"]);
        var guests = Array.ConvertAll(["guest", "next"], id => AddGuest(id, what == Meanwhile.FriendComesAlong ? friends : null, Visit()));
        Play(Step);
        WalkUntil(guests[0], what == Meanwhile.TapGetsTooOld ? 5 : 3);
        Tap(Desk());
        Play(0.1);
        Tap(table);
        Play(0.1);
        if (what == Meanwhile.GuestGoes)
            guests[0].Kill();
        if (what == Meanwhile.TableIsTaken)
            AddGuest("faster", null, new AutoTableWishStep { AutoTableId = table.Id }, new GoToTableWishStep { PlaceImmediately = true }, new TableIdleWishStep { IdleTime = 60 });
        Play(6);
        if (what == Meanwhile.TapGetsTooOld)
        {
            Assert.Empty(_told);
            Tap(Desk());
            Play(2);
        }
        Assert.Equal(owner, string.Join(", ", new[] { "guest", "next", "faster" }.Where(id => TableOf(id) != "")));
        Assert.Equal(owner is "" or "faster", IsOffered(Table("TableDouble1")));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_table_that_is_to_be_wiped_after_another_errand_can_be_tapped_for_who_is_next()
    {
        OpenAndListen();
        var table = LeaveOnlyTableDirty();
        GiveWaiter(ItemCode.Cleaner);
        GiveWaiter(ItemCode.Drink1);   // so the next errand is in vain
        Tap(Machine("CleanerStorage"));
        Play(Step);
        Tap(table);
        Tap(Desk());
        Play(0.2);
        Tap(table);
        PlayUntilWiped(table);
        Play(0.2);
        Assert.Equal(["asks guest"], _told);
        Assert.Equal("TableDouble1", TableOf("guest"));
        Assert.False(Context.AgentManager.HasWork(AgentType.Waiter));
    }

    [Fact]
    public void A_tap_while_nobody_is_on_his_way_is_not_kept_for_the_next_guest()
    {
        OpenAndListen();
        AddGuest("early", null, new AutoTableWishStep(), new GoToTableWishStep { PlaceImmediately = true }, new TableIdleWishStep { IdleTime = 60 });
        Administrator.SetPosition(Desk().GetAgentCoordinates().Position);
        Tap(Desk());
        Play(0.2);
        var guest = AddGuest("guest", null, Visit());
        Play(Step);
        guest.SetTimeScale(4);
        WaitFor<TableRequestWishStep>(guest);
        Play(1);
        Assert.Empty(_told);
    }

    [Fact]
    public void A_kept_tap_is_forgotten_when_the_guest_goes_and_helps_nobody_twice()
    {
        OpenAndListen();
        var guest = AddGuest("guest", null, Visit());
        Play(Step);
        WalkUntil(guest, 3);
        guest.View.HearTap();
        guest.View.HearTap();
        Play(0.5);
        guest.Kill();
        LetSomebodyWait();
        PlayUntil(() => Session.TryGetClient("somebody else", out var next) && next.CurrentWish is TableRequestWishStep, "the next guest is there");
        Play(3);
        Assert.Empty(_told);
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData("first", true, "asks first"), InlineData("friend", true, "asks first"), InlineData("second", true, "")]
    [InlineData("first", false, "asks first"), InlineData("friend", false, "asks first"), InlineData("second", false, "")]
    public void Only_who_is_next_at_the_desk_can_be_tapped_for_a_table_and_his_friends_with_him(string tapped, bool isOnWish, string told)
    {
        OpenAndListen();
        var friends = new ClientGroup("friends", ["first", "friend"]);
        var guests = Array.ConvertAll(["first", "friend", "second"], id => AddGuest(id, id == "second" ? null : friends, Visit()));
        foreach (var guest in guests)
            WaitFor<TableRequestWishStep>(guest);
        var view = guests.Single(guest => guest.Id == tapped).View;
        if (isOnWish)
            view.ProcessClick();
        else
            view.HearTap();
        Play(2);
        Assert.Equal(told, string.Join(", ", _told));
    }

    [Fact]
    public void Who_walks_to_his_table_or_has_paid_needs_nobody()
    {
        OpenAndListen();
        var guest = LetGuestWaitForTable();
        Tap(Desk());
        Play(2);
        Tap(Table("TableDouble1"));
        WaitFor<GoToTableWishStep>(guest).View.HearTap();
        Play(Step * 2);
        Assert.False(Context.AgentManager.HasWork(AgentType.Waiter) || Context.AgentManager.HasWork(AgentType.Admin));

        WaitFor<ReceptionPayWish>(guest);
        Tap(Desk());
        while (guest.CurrentWish is ReceptionPayWish { Result: null })
            Play(Step);
        guest.View.HearTap();
        Play(Step * 2);
        Assert.False(Context.AgentManager.HasWork(AgentType.Admin));
    }

    [Theory]
    [InlineData(true, "asks guest"), InlineData(false, "no table for guest, asks guest")]
    public void While_the_waiter_brings_the_cloth_to_the_only_table_nobody_is_refused(bool hasCloth, string told)
    {
        OpenAndListen();
        AddGuest("early", null, new AutoTableWishStep(), new GoToTableWishStep { PlaceImmediately = true }, new TableOutWish(), new LeaveWishStep());
        LetGuestWaitForTable();
        PlayUntil(() => StateOf(Table("TableDouble1")) == CleanState.Dirty, "the guest leaves his plate");
        Waiter.SetPosition(Room.Transform.Find("WaiterStart")!.Position);
        if (hasCloth)
            GiveWaiter(ItemCode.Cleaner);
        Tap(Table("TableDouble1"));
        Tap(Desk());
        Play(4);
        Assert.Equal(told, string.Join(", ", _told));
    }

    /// <summary>The only table is dirty, the next guest waits at the desk, and the waiter has no cloth.</summary>
    TableViewPlacement LeaveOnlyTableDirty()
    {
        AddGuest("early", null, new AutoTableWishStep(), new GoToTableWishStep { PlaceImmediately = true }, new TableOutWish(), new LeaveWishStep());
        LetGuestWaitForTable();
        var table = Table("TableDouble1");
        PlayUntil(() => StateOf(table) == CleanState.Dirty, "the guest leaves his plate");
        Waiter.SetPosition(Room.Transform.Find("WaiterStart")!.Position);
        Administrator.SetPosition(Desk().GetAgentCoordinates().Position);
        return table;
    }

    [Fact]
    public void The_table_for_which_the_waiter_fetches_the_cloth_can_be_chosen_at_once()
    {
        OpenAndListen();
        var table = LeaveOnlyTableDirty();
        Tap(Machine("CleanerStorage"));
        Tap(table);
        Tap(Desk());
        Play(0.2);
        Tap(table);
        PlayUntilWiped(table);
        Play(0.2);
        Assert.Equal(["asks guest"], _told);
        Assert.True(Session.Tables.TryGetClientTable("guest", out _, out _));
    }

    [Theory]
    [InlineData(2, true), InlineData(5, false)]
    public void Who_was_refused_is_asked_again_when_a_table_gets_clean_within_four_seconds(double secondsLater, bool isAsked)
    {
        OpenAndListen();
        var table = LeaveOnlyTableDirty();
        Tap(Desk());
        Play(secondsLater);
        Assert.Contains("no table for guest", _told);
        _told.Clear();
        Events.OnInstantCleanRequest.Invoke();
        Play(0.2);
        Assert.Equal(isAsked ? ["asks guest"] : [], _told);
        Tap(table);
        Play(0.2);
        Assert.Equal(isAsked, Session.Tables.TryGetClientTable("guest", out _, out _));
    }

    [Theory]
    [InlineData(true), InlineData(false)]
    public void A_table_chosen_for_a_guest_who_goes_before_it_is_clean_is_left_to_the_next(bool isImpatient)
    {
        OpenAndListen();
        var table = LeaveOnlyTableDirty();
        var next = AddGuest("next", null, Visit());
        WaitFor<TableRequestWishStep>(next);
        GiveWaiter(ItemCode.Cleaner);
        Tap(table);
        Tap(Desk());
        Play(0.2);
        Tap(table);
        Play(0.1);
        Assert.True(Session.TryGetClient("guest", out var guest));
        if (isImpatient)
            guest.CurrentWish!.PatienceTimer!.Expire();
        else
            guest.Kill();
        PlayUntilWiped(table);
        Play(3);
        Assert.False(Session.Tables.TryGetClientTable("guest", out _, out _) || Session.Tables.TryGetClientTable("next", out _, out _));
        Tap(Desk());
        Play(0.2);
        Tap(table);
        Play(0.2);
        Assert.Equal(["asks guest", "asks next"], _told);
        Assert.True(Session.Tables.TryGetClientTable("next", out _, out _));
    }

    [Theory]
    [InlineData(3, true), InlineData(9, false)]
    public void A_tap_on_a_dirty_table_counts_again_when_the_cloth_for_it_is_fetched_soon(double secondsLater, bool isWiped)
    {
        OpenAndListen();
        var table = LeaveOnlyTableDirty();
        Tap(table);
        Play(secondsLater);
        Tap(Machine("CleanerStorage"));
        Play(9);
        Assert.Equal(isWiped, StateOf(table) == CleanState.Clean);
    }

    [Fact]
    public void The_waiter_keeps_the_cloth_that_the_player_fetches_for_a_lesson()
    {
        OpenAndListen();
        var table = LeaveOnlyTableDirty();
        Tap(table);
        Play(4);   // he has gone there and come away
        using var lesson = InputLockFilter.LockAll();
        GiveWaiter(ItemCode.Cleaner);
        Play(2);
        Assert.Equal(CleanState.Dirty, StateOf(table));
        lesson.Dispose();
        PlayUntilWiped(table);
    }

    [Fact]
    public void Nobody_is_asked_to_a_dirty_table_for_which_the_waiter_has_no_hand_free_to_take_the_cloth()
    {
        OpenAndListen();
        var table = LeaveOnlyTableDirty();
        GiveWaiter(ItemCode.Drink1);
        GiveWaiter(ItemCode.Drink1);
        Tap(Machine("CleanerStorage"));
        Tap(table);
        Tap(Desk());
        PlayUntil(() => _told.Count > 0, "the guest is asked");
        Assert.Equal("no table for guest", _told[0]);
        Play(10);
        Assert.Single(_told, "asks guest");
    }

    [Fact]
    public void A_table_that_the_waiter_wipes_after_all_is_not_chosen_for_the_guest_who_is_asked_meanwhile()
    {
        OpenAndListen(level: 2);
        var table = LeaveOnlyTableDirty();   // there is another one, and it is free
        Tap(table);
        Play(3);
        Tap(Machine("CleanerStorage"));
        Tap(Desk());
        PlayUntilWiped(table);
        Play(1);
        Assert.False(Session.Tables.TryGetClientTable("guest", out _, out _));
        Assert.True(IsOffered(Table("TableSingle1")));
    }

    [Fact]
    public void A_table_that_is_lost_after_the_administrator_was_called_away_can_be_asked_for_again()
    {
        OpenAndListen();
        var guest = LetGuestWaitForTable();
        Tap(Desk());
        Play(2);
        Context.AgentManager.Stop(emptyHands: false);
        Events.OnNoFreeTables.Invoke(new(guest.Id, [guest.Id]));
        Tap(Desk());
        Play(2);
        Assert.Equal(["asks guest", "no table for guest", "asks guest"], _told);
        Assert.Empty(Errors);
    }

    [Fact]
    public void An_order_while_the_waiter_stands_there_in_vain_is_served_at_once()
    {
        OpenAndListen();
        LetSomebodyWait();
        var (reading, order) = (new TableIdleWishStep { IdleTime = 60 }, Order(ItemCode.Drink1));
        AddGuest("guest", null, new AutoTableWishStep(), new GoToTableWishStep { PlaceImmediately = true }, reading, order, new TableOutWish(), new LeaveWishStep());
        GiveWaiter(ItemCode.Drink1);
        Play(1);
        Tap(Table("TableDouble1"));
        while (!Context.AgentManager.IsBusy(AgentType.Waiter))
            Play(Step);
        Play(0.2);
        ((CountdownTimer)reading.ActiveTimer!).Expire();
        Play(0.2);
        Assert.Equal((true, false), (order.IsComplete, Context.AgentManager.IsBusy(AgentType.Waiter)));
    }

    [Fact]
    public void Who_hears_an_order_while_he_stands_there_in_vain_stands_there_only_once()
    {
        OpenAndListen();
        LetSomebodyWait();
        Events.OnItemsTaken.AddListener(wanted => _told.Add($"lacks {wanted.Items.Count}"));
        var reading = new TableIdleWishStep { IdleTime = 60 };
        AddGuest("guest", null, new AutoTableWishStep(), new GoToTableWishStep { PlaceImmediately = true }, reading, Order(ItemCode.Drink1), new TableOutWish(), new LeaveWishStep());
        Play(1);
        Tap(Table("TableDouble1"));
        while (!Context.AgentManager.IsBusy(AgentType.Waiter))
            Play(Step);
        Play(0.5);
        ((CountdownTimer)reading.ActiveTimer!).Expire();
        Play(0.2);
        Assert.Equal(["lacks 1"], _told);
        Play(0.5);
        Assert.False(Context.AgentManager.HasWork(AgentType.Waiter));
    }

    [Theory]
    [InlineData(1, true), InlineData(2.5, false)]
    public void An_order_right_after_the_waiter_has_left_in_vain_calls_him_back(double secondsLater, bool isServed)
    {
        OpenAndListen();
        LetSomebodyWait();
        var (reading, order) = (new TableIdleWishStep { IdleTime = 60 }, Order(ItemCode.Drink1));
        AddGuest("guest", null, new AutoTableWishStep(), new GoToTableWishStep { PlaceImmediately = true }, reading, order, new TableOutWish(), new LeaveWishStep());
        GiveWaiter(ItemCode.Drink1);
        Play(1);
        Tap(Table("TableDouble1"));
        PlayUntil(() => Context.AgentManager.IsBusy(AgentType.Waiter), "the waiter comes");
        while (Context.AgentManager.IsBusy(AgentType.Waiter))
            Play(Step);
        Play(secondsLater);
        ((CountdownTimer)reading.ActiveTimer!).Expire();
        Play(1.5);
        Assert.Equal(isServed, order.IsComplete);
    }

    [Theory]
    [InlineData(true), InlineData(false)]
    public void A_waiter_who_comes_before_the_guests_is_called_back_by_their_order_if_he_has_it(bool hasIt)
    {
        OpenAndListen();
        var (table, order) = (Table("TableDouble1"), Order(ItemCode.Drink1));
        var guest = AddGuest("guest", null, Visit(new TableIdleWishStep { IdleTime = 6 }, order));
        WaitFor<TableRequestWishStep>(guest);
        Tap(Desk());
        Play(2);
        Tap(table);
        WaitFor<GoToTableWishStep>(guest);
        if (hasIt)
            GiveWaiter(ItemCode.Drink1);
        Waiter.SetPosition(table.GetAgentCoordinates().Position);
        Tap(table);
        WaitFor<TableIdleWishStep>(guest);
        Assert.False(Context.AgentManager.HasWork(AgentType.Waiter));
        WaitFor<OrderWishStep>(guest);
        Play(0.5);
        Assert.Equal((hasIt, false), (order.IsComplete, Context.AgentManager.HasWork(AgentType.Waiter)));
    }

    static void PlayUntilWiped(TableViewPlacement table) =>
        PlayUntil(() => StateOf(table) == CleanState.Clean, "the waiter wipes the table");
}
