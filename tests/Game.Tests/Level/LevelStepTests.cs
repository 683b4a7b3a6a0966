using System.Reactive.Concurrency;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Level;

namespace Game.Tests.Level;

public sealed class LevelStepTests : LevelTest
{
    /// <summary>A waiter goes to the toilet, the only guest leaves, and the player taps at something.</summary>
    [Fact]
    public void In_a_step_everybody_acts_in_his_turn()
    {
        StartLevel();
        var leaving = AddGuest("early", null, new LeaveWishStep());
        var stay = AddGuest(new ReadyWishStep(), new LeaveWishStep()).CreateWishToken(Session.Targets);
        var log = new List<string>();
        Events.OnServentaQueueChanged.AddListener(_ => log.Add("the waiter is there"));
        Play(Step);   // the first step after a change of state has no length
        var exit = (StationBase)leaving.ViewToken!.Owner;
        Events.OnClientWishBinded.AddListener(bound => log.Add($"{Session.RemainingTime:0.00} s left, the guest goes"));
        Events.OnPreLevelCompleted.AddListener(end => log.Add($"nobody is left, won: {end.IsSuccess}, taps: {Taps()}"));

        Context.AgentManager.TrySubmit(new(AgentType.Waiter, exit, new Spot(), onArrived: _ => log.Add("the waiter gets to work")));
        log.Clear();
        Assert.Equal(["exit, taps: 0", "goal, taps: 0", "what else was waiting"], PlayStep());

        Assert.Equal(["the waiter is there", "exit, taps: 0", "the waiter gets to work", "goal, taps: 0", "what else was waiting"], PlayStep());

        stay.Dispose();
        Session.UserActions.Enqueue(UserAction.Create("something"));
        Assert.Equal(["59.92 s left, the guest goes", "nobody is left, won: True, taps: 0", "exit, taps: 1", "goal, taps: 1", "what else was waiting"], PlayStep());

        List<string> PlayStep()
        {
            log.Clear();
            exit.Schedule(() => log.Add($"exit, taps: {Taps()}"));
            Session.Targets.Schedule(() => log.Add($"goal, taps: {Taps()}"));
            Context.FixedScheduler.Schedule(() => log.Add("what else was waiting"));
            Play(Step);
            return log;
        }

        int Taps() => Session.UserActions.Released.Count;
    }

    [Fact]
    public void A_level_ends_two_seconds_after_the_last_guest_turned_to_the_door()
    {
        var end = FollowEnd();
        StartLevel();
        var guest = AddGuest(new LeaveWishStep());
        Play(1);
        Assert.Empty(end);
        Assert.False(guest.IsBlockingLevelFinish.Value);
        Play(2);
        Assert.Equal(["True RunOutClients by ClientManager"], end);
        Assert.True(Session.IsFinished);
        Assert.Null(Session.Clients.FirstClient);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_payment_that_is_still_flying_keeps_the_level_open()
    {
        var end = FollowEnd();
        StartLevel(seconds: 5);
        var flight = Session.OperationController.OpenTransaction();
        Play(10);   // nobody is left, and the clock takes nothing away any more
        Assert.Empty(end);
        flight.Dispose();
        Play(2.2);
        Assert.Equal(["True RunOutClients by ClientManager"], end);
    }

    [Fact]
    public void A_level_is_lost_when_its_time_is_over()
    {
        var end = FollowEnd();
        StartLevel(seconds: 5);
        AddGuest(new TableIdleWishStep(), new LeaveWishStep()).CreateWishToken(Session.Targets);
        Play(4.9);
        Assert.Empty(end);
        Play(0.2);
        Assert.Equal(["False RunOutMainTime by "], end);
    }

    [Theory]
    [InlineData(false, "True RunOutClients by ClientManager")]
    [InlineData(true, "True UserExit by player")]
    public void A_level_that_is_won_already_is_not_lost_while_its_end_is_awaited(bool isLeft, string how)
    {
        var end = FollowEnd();
        StartLevel(seconds: 5);
        var wish = AddGuest(new TableIdleWishStep(), new LeaveWishStep()).CreateWishToken(Session.Targets);
        Play(4);
        wish.Dispose();
        Play(1.5);
        if (isLeft)
            Session.FinishLevel("player", LevelEndReason.UserExit);
        Play(1.5);
        Assert.Equal([how], end);
    }

    [Fact]
    public void More_time_lets_the_clock_run_on()
    {
        StartLevel(seconds: 5);
        AddGuest(new TableIdleWishStep(), new LeaveWishStep()).CreateWishToken(Session.Targets);
        Session.AddBonusTime(90);
        Play(10);
        Assert.Equal(85, Session.RemainingTime, 1);
        Assert.False(Session.IsFinished);
    }

    [Fact]
    public void Behind_the_menu_nothing_counts_down()
    {
        StartLevel(state: SessionState.Hold);
        AddGuest(new TableIdleWishStep()).CreateWishToken(Session.Targets);
        var wait = new ObservableCountdownTimer(5);
        Play(1);
        Assert.Equal((5, 60), (wait.Remaining, Session.RemainingTime));
        Context.SetState(SessionState.Play);
        Play(1);
        Assert.Equal((4, 59), (Math.Round(wait.Remaining, 1), Math.Round(Session.RemainingTime, 1)));
    }

    [Fact]
    public void A_tap_from_before_the_level_holds_up_none_of_it()
    {
        StartLevel(state: SessionState.Hold);
        AddGuest(new TableIdleWishStep()).CreateWishToken(Session.Targets);
        Play(5);
        Session.UserActions.Enqueue(UserAction.Create("early"));
        Context.SetState(SessionState.Play);
        Play(Step * 2);
        Session.UserActions.Enqueue(UserAction.Create("in time"));
        Play(Step);
        Assert.Equal("in time", Assert.Single(Session.UserActions.Released).TargetId);
    }

    [Fact]
    public void The_same_level_goes_on_and_another_one_replaces_it()
    {
        var told = "";
        Events.OnSessionStart.AddListener(() => { told += "start "; });
        Events.OnSessionEnd.AddListener(() => { told += "end "; });
        StartLevel(level: 3);
        var first = Session;
        StartLevel(level: 3);
        Assert.Same(first, Session);
        StartLevel(level: 4);
        Assert.NotSame(first, Session);
        Context.StopSession();
        Assert.Equal("start end start end ", told);
        Assert.Equal((0u, SessionState.Undefined), (Context.CurrentSessionId, Context.State));
    }

    [Fact]
    public void A_busy_level_allocates_nothing()
    {
        StartLevel(seconds: 1000);
        for (var i = 0; i < 20; i++)
        {
            var wish = AddGuest($"{i}", null, new OrderWishStep([], 0, 1) { Timeout = new(0, 0, 900, 50, 50) }, new LeaveWishStep());
            wish.CreateViewToken(Session.Targets);
            wish.CreateWishToken(Session.Targets).StartPatience(default(PatienceProfile));
        }
        Play(1);
        CountSteps(100);
        Assert.Equal(0, CountSteps(1000));

        long CountSteps(int count)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            for (var i = 0; i < count; i++)
            {
                SVCore.CoreHub.TimeTools.AddSeconds((float)Step);
                Context.FixedTick();
            }
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }
    }

    sealed class Spot : IPlacement
    {
        public string GetId() => "spot";

        public PlacementSlotPoint GetAgentCoordinates() => default;

        public Vector3 GetCounterPosition() => default;
    }

    [Fact]
    public void A_timer_that_ends_costs_the_others_no_time()
    {
        StartLevel();
        var (first, second, third) = (new ObservableCountdownTimer(Step / 2), new ObservableCountdownTimer(10), new ObservableCountdownTimer(10));
        first.ObserveCompleted().Subscribe(_ => first.Dispose());
        Play(Step * 3);
        Assert.Equal((true, third.Remaining), (first.IsDisposed, second.Remaining));
    }
}
