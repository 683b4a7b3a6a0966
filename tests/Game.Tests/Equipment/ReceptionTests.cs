using System.Linq;
using Game.Clients;
using Game.Equipment;
using Game.Models;

namespace Game.Tests.Equipment;

public sealed class ReceptionTests : CafeTest
{
    const float OneStep = 0.2f;   // world units

    static readonly PatienceProfile _short = new(0, 0, 2, 1, 1);

    static WishStep[] Pay(PatienceProfile patience) => [new ReceptionWishStep(), new ReceptionPayWish { Timeout = patience }, new ReceptionLeaveWishStep(), new LeaveWishStep()];

    static PatienceProfile Long => new(0, 0, 100, 100, 100);

    static Client[] InOrder(params Client[] guests) => guests;

    [Fact]
    public void Who_comes_waits_to_the_left_of_the_desk_and_who_goes_to_the_right()
    {
        Open();
        var (first, second) = (AddGuest("first", null, Visit()), AddGuest("second", null, Visit()));
        var leaving = AddGuest("leaving", null, Pay(Long));
        PlayUntil(() => InOrder(first, second, leaving).All(guest => guest.CurrentWish is TableRequestWishStep or ReceptionPayWish), "everybody stands in line");
        Play(2);
        var desk = Desk().Transform.Position.X;
        Assert.True(second.Transform.Position.X < first.Transform.Position.X && first.Transform.Position.X < desk && desk < leaving.Transform.Position.X);
        Assert.Equal((FacingSide.Right, FacingSide.Left), (first.View.LookDirection.Value, leaving.View.LookDirection.Value));
    }

    [Theory]
    [InlineData("Reception", true), InlineData("ReceptionOut", true), InlineData("Reception", false), InlineData("ReceptionOut", false)]
    public void Both_halves_of_the_desk_help_whoever_stands_there(string half, bool isComing)
    {
        Open();
        var isHelped = false;
        Events.OnTableRequest.AddListener(_ => { isHelped = true; });
        var guest = AddGuest("guest", null, isComing ? Visit() : Pay(Long));
        PlayUntil(() => guest.CurrentWish is TableRequestWishStep or ReceptionPayWish, "the guest stands in line");
        Play(1);
        Tap(Desk(half));
        PlayUntil(() => isHelped || guest.CurrentWish is LeaveWishStep or null, "the guest is helped");
    }

    [Theory]
    [InlineData(true, "asks guest, takes money"), InlineData(false, "takes money, asks guest")]
    public void The_desk_helps_first_whom_it_can_help_now(bool isTableFree, string told)
    {
        Open();
        var heard = new List<string>();
        Events.OnTableRequest.AddListener(_ => heard.Add("asks guest"));
        Events.OnClientServiceCompleted.AddListener(() => heard.Add("takes money"));
        if (!isTableFree)
            AddGuest("early", null, new AutoTableWishStep(), new GoToTableWishStep { PlaceImmediately = true }, new OrderWishStep([], 0, 1) { Timeout = Minutes });
        var (coming, paying) = (AddGuest("coming", null, Visit()), AddGuest("paying", null, Pay(Long)));
        PlayUntil(() => (coming.CurrentWish, paying.CurrentWish) is (TableRequestWishStep, ReceptionPayWish), "both stand there");
        Tap(Desk());
        Play(3);
        Tap(Desk());
        Play(3);
        Assert.Equal(told, string.Join(", ", heard));
    }

    /// <summary>A tap on a guest who comes to pay is forgotten when he needs too long.</summary>
    [Theory]
    [InlineData("Reception", false), InlineData("ReceptionOut", false), InlineData("ReceptionOut", true)]
    public void An_early_tap_on_the_desk_helps_whoever_is_there_first(string half, bool wasPayingGuestTapped)
    {
        Open();
        var isAsked = false;
        Events.OnTableRequest.AddListener(_ => { isAsked = true; });
        Administrator.SetPosition(Desk().GetAgentCoordinates().Position);
        var paying = AddGuest("paying", null, Pay(Long));
        Play(Step);
        paying.SetTimeScale(0.1f);
        if (wasPayingGuestTapped)
            paying.View.HearTap();
        Play(5);
        var coming = AddGuest("coming", null, Visit());
        Play(Step);
        WalkUntil(coming, 2);
        Tap(Desk(half));
        Play(4);
        Assert.True(isAsked);
    }

    [Theory]
    [InlineData(true, "guest", "takes money"), InlineData(true, "behind him", "takes money")]
    [InlineData(false, "guest", "asks guest"), InlineData(false, "behind him", "asks guest")]
    public void A_tap_on_who_walks_up_is_for_his_line_although_somebody_else_can_be_helped(bool isPaying, string tapped, string told)
    {
        Open();
        var heard = new List<string>();
        Events.OnTableRequest.AddListener(_ => heard.Add("asks guest"));
        Events.OnClientServiceCompleted.AddListener(() => heard.Add("takes money"));
        var other = AddGuest("other", null, isPaying ? Visit() : Pay(Long));
        PlayUntil(() => other.CurrentWish is TableRequestWishStep or ReceptionPayWish, "the other guest stands there");
        var friends = isPaying ? null : new ClientGroup("friends", ["guest", "behind him"]);
        var guests = Array.ConvertAll(["guest", "behind him"], id => AddGuest(id, friends, isPaying ? Pay(Long) : Visit()));
        Play(Step);
        WalkUntil(guests[0], 2, isPaying ? "ReceptionOut" : "Reception");
        guests.Single(guest => guest.Id == tapped).View.HearTap();
        Play(5);
        Assert.Equal(told, string.Join(", ", heard));
    }

    [Fact]
    public void A_tap_on_the_desk_that_brings_nobody_a_table_lets_another_pay_who_comes_soon()
    {
        Open();
        var paid = 0;
        Events.OnClientServiceCompleted.AddListener(() => { paid++; });
        AddGuest("early", null, new AutoTableWishStep(), new GoToTableWishStep { PlaceImmediately = true }, new OrderWishStep([], 0, 1) { Timeout = Minutes });
        LetGuestWaitForTable();
        Administrator.SetPosition(Desk().GetAgentCoordinates().Position);
        var paying = AddGuest("paying", null, Pay(Long));
        Play(Step);
        WalkUntil(paying, 1, "ReceptionOut");
        Tap(Desk());
        Play(3);
        Assert.Equal(1, paid);
    }

    [Fact]
    public void Who_is_tapped_while_he_walks_up_behind_another_who_pays_does_so_when_he_arrives()
    {
        Open();
        var paid = 0;
        Events.OnClientServiceCompleted.AddListener(() => { paid++; });
        var first = AddGuest("first", null, Pay(Long));
        PlayUntil(() => first.CurrentWish is ReceptionPayWish, "the first one stands there");
        var second = AddGuest("second", null, Pay(Long));
        Play(Step);
        WalkUntil(second, 2, "ReceptionOut");
        first.View.HearTap();
        second.View.HearTap();
        Play(5);
        Assert.Equal(2, paid);
    }

    [Fact]
    public void A_tap_half_a_second_before_the_guest_is_there_counts()
    {
        Open();
        var isAsked = false;
        Events.OnTableRequest.AddListener(_ => { isAsked = true; });
        var guest = AddGuest("guest", null, Visit());
        Tap(Desk());   // far too early, but it brings the administrator there
        var place = Desk().GetLineCoordinates(0).Position;
        PlayUntil(() => Math.Abs(guest.Transform.Position.X - place.X) < OneStep, "the guest has one step to go");
        Assert.IsNotType<TableRequestWishStep>(guest.CurrentWish);
        Tap(Desk());
        Play(1.5f);
        Assert.True(isAsked);
    }

    [Fact]
    public void The_waiter_goes_to_a_clean_table_where_nobody_sits_and_does_not_stay()
    {
        Open();
        LetSomebodyWait();
        Tap(Table("TableDouble1"));
        Play(0.1);
        Assert.True(Context.AgentManager.HasWork(Game.Config.AgentType.Waiter));
        Play(5);
        var place = Table("TableDouble1").GetServentaCoordinates().Position;
        Assert.True((Waiter.Transform.Position - place).AsVector2().Length() < OneStep);
        Assert.False(Context.AgentManager.HasWork(Game.Config.AgentType.Waiter));
    }

    [Fact]
    public void Everybody_in_the_paying_line_can_be_tapped_and_friends_pay_with_the_first_of_them()
    {
        Open();
        var friends = new ClientGroup("friends", ["Ann", "Ben"]);
        var (ann, ben) = (AddGuest("Ann", friends, Pay(Long)), AddGuest("Ben", friends, Pay(Long)));
        PlayUntil(() => ann.CurrentWish is ReceptionPayWish && ben.CurrentWish is ReceptionPayWish, "both stand in line");
        ben.View.ProcessClick();
        PlayUntil(() => ann.CurrentWish is LeaveWishStep or null && ben.CurrentWish is LeaveWishStep or null, "both go");
        Assert.Equal(2 * 3, Session.OperationController.Earned.Get(GenericOperationSource.ReceptionFinalTips));
    }

    /// <summary>The administrator needs more than a second to the desk.</summary>
    [Theory]
    [InlineData("0 1", 0.3, 2), InlineData("0 1 2", 0.3, 3), InlineData("1 0", 0.3, 2), InlineData("0 1", 2, 2)]
    [InlineData("0 0", 0.3, 1), InlineData("2 2", 0.3, 1), InlineData("2", 0.3, 1)]
    public void As_many_pay_as_have_been_tapped_also_before_the_administrator_is_there(string taps, double pause, int paying)
    {
        Open();
        var paid = 0;
        Events.OnClientServiceCompleted.AddListener(() => { paid++; });
        var guests = Enumerable.Range(0, 4).Select(number => AddGuest($"guest {number}", null, Pay(Long))).ToArray();
        PlayUntil(() => guests.All(static guest => guest.CurrentWish is ReceptionPayWish), "everybody stands in line");
        foreach (var number in taps.Split(' '))
        {
            guests[int.Parse(number)].View.ProcessClick();
            Play(pause);
        }
        Play(5);
        Assert.Equal(paying, paid);
    }

    [Fact]
    public void Friends_who_wait_too_long_go_together_and_pay_nothing()
    {
        Open();
        var friends = new ClientGroup("friends", ["Ann", "Ben"]);
        var (ann, ben) = (AddGuest("Ann", friends, Pay(_short)), AddGuest("Ben", friends, Pay(_short)));
        var failed = new List<string>();
        Events.OnClientWishCompleted.AddListener(done =>
        {
            if (done.Wish is { Result.Outcome: WishStep.Outcome.Failed })
                failed.Add(done.Client.Id);
        });
        PlayUntil(() => failed.Count == 2, "both lose their patience");
        Play(3);
        Assert.Equal(["Ann", "Ben"], failed.Order());
        Assert.True(ann.CurrentWish is LeaveWishStep or null && ben.CurrentWish is LeaveWishStep or null);
        Assert.Equal(0, Session.OperationController.Earned.Total);
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(true), InlineData(false)]
    public void Who_is_asked_to_a_free_table_gives_the_player_time_to_choose_it(bool isTableFree)
    {
        Open();
        if (!isTableFree)
            AddGuest("first", null, new AutoTableWishStep(), new GoToTableWishStep { PlaceImmediately = true }, new OrderWishStep([], 0, 1) { Timeout = Minutes });
        var asking = new TableRequestWishStep { Timeout = _short };
        AddGuest("second", null, new EnterReceptionWishStep(), asking, new ReceptionLeaveWishStep(), new LeaveWishStep());
        Tap(Desk());   // far too early, but it brings the administrator there
        PlayUntil(() => asking.PatienceTimer is { Remaining: < 1 }, "his patience is nearly over");
        Tap(Desk());
        Play(3);
        Assert.Equal(isTableFree, asking.Result == null);
        Play(3);
        Assert.Equal(WishStep.Outcome.Failed, asking.Result?.Outcome);
    }

    [Theory]
    [InlineData(true), InlineData(false)]
    public void Nobody_loses_a_level_to_the_clock_while_the_last_guest_says_goodbye_or_complains(bool isServed)
    {
        var end = FollowEnd();
        Open(seconds: 40);
        var guest = AddGuest("last", null, Pay(isServed ? Long : new(0, 0, 20, 0, 0)));
        PlayUntil(() => guest.CurrentWish is ReceptionPayWish, "the guest stands in line");
        if (isServed)
            Tap(Desk());
        for (var step = 0; step < 2000 && guest.CurrentWish!.Result == null; step++)
            Play(Step);
        Session.AddBonusTime(0.1 - Session.RemainingTime);
        Play(0.3);
        Assert.Equal((0, true), (Session.RemainingTime, guest.IsBlockingLevelFinish.Value));
        Play(5);
        Assert.Equal(["True RunOutClients by ClientManager"], end);
    }

    [Fact]
    public void While_no_table_is_free_the_guest_stays_and_can_be_asked_again()
    {
        Open();
        var refused = 0;
        Events.OnNoFreeTables.AddListener(_ => { refused++; });
        var table = Table("TableDouble1");
        AddGuest("early", null, new AutoTableWishStep(), new GoToTableWishStep { PlaceImmediately = true }, new TableIdleWishStep { IdleTime = 20 }, new TableOutWish(), new LeaveWishStep());
        var guest = AddGuest("late", null, Visit());
        PlayUntil(() => guest.CurrentWish is TableRequestWishStep, "the guest stands in line");
        Tap(Desk());
        Play(5);
        Assert.Equal((1, false), (refused, Context.AgentManager.IsBusy(Game.Config.AgentType.Admin)));

        PlayUntil(() => table.View.Value!.Animator!.GetInteger("TableState") == (int)CleanState.Dirty, "the table is left");
        Events.OnInstantCleanRequest.Invoke();
        Tap(Desk());
        Play(5);
        Assert.True(Context.AgentManager.IsBusy(Game.Config.AgentType.Admin));
        Tap(table);
        Play(1);
        Assert.True(Session.Tables.TryGetClientTable("late", out _, out _));
        Assert.False(Context.AgentManager.IsBusy(Game.Config.AgentType.Admin));
    }
}
