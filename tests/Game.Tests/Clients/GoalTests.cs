using Game.Clients;
using Game.Config;
using Game.Level;
using Game.Models;
using Game.Tests.Level;
using Game.World;
using Constraints = Game.Config.LevelConstraintConfig.Constraints;
using Targets = Game.Config.LevelTargetConfig.Targets;

namespace Game.Tests.Clients;

public sealed class GoalTests : LevelTest
{
    static readonly PatienceProfile _patience = new(0, 0, 10, 5, 5);

    readonly List<string> _told = [];

    void Begin(Targets target, int amount, params Constraints[] constraints)
    {
        Events.OnClientWishLiked.AddListener(_ => _told.Add("like"));
        Events.OnClientWishSmiled.AddListener(_ => _told.Add("smile"));
        Events.OnLevelCompleted.AddListener(end => _told.Add($"{end.IsCompleted} {end.Reason} by {end.Sender}"));
        StartLevel(seconds: 600, change: level => (level.TargetConfig, level.ConstraintsConfig) = (new(target, amount), new(constraints)));
        Session.OperationController.OpenTransaction();   // so that the level does not end
    }

    void Serve(Client guest, double waited)
    {
        var service = guest.CreateWishToken((StationBase)Session.Tables);
        service.StartPatience(_patience, autoDispose: false);
        Play(waited);
        if (service.Wish.Result == null)
            service.Complete(new(WishStep.Outcome.Success));
        service.Dispose();
    }

    [Theory]
    [InlineData(new[] { 1.0, 1 }, "like, smile, like")]
    [InlineData(new[] { 12.0, 1 }, "like")]          // once impatient, never quite happy again
    [InlineData(new[] { 1.0, 12 }, "like")]
    [InlineData(new[] { 1.0, 30 }, "like")]
    public void Guests_like_quick_service_and_smile_when_all_of_it_was(double[] waits, string rewards)
    {
        Begin(Targets.Likes, 5);
        var guest = AddGuest(new OrderWishStep([], 0, 1), new ReceptionPayWish(), new TableIdleWishStep());
        foreach (var waited in waits)
            Serve(guest, waited);
        Assert.Equal(rewards, string.Join(", ", _told));
        var stats = Session.Targets.DetailedStats.Value;
        Assert.Equal((1, waits[1] < 20 ? 2 : 1, waits[1] < 20 ? 0 : 1), (stats.SpawnedClients, stats.ServedWishes, stats.MissedWishes));
    }

    [Fact]
    public void Where_nobody_pays_at_a_desk_the_last_order_earns_the_smile()
    {
        Begin(Targets.Smiles, 1);
        var guest = AddGuest(new OrderWishStep([], 0, 2), new OrderWishStep([], 1, 2), new TableIdleWishStep());
        Serve(guest, 1);
        Assert.False(Session.Targets.IsGoalReached());
        Serve(guest, 1);
        Assert.Equal(["like", "smile", "like"], _told);
        Assert.True(Session.Targets.IsGoalReached());
    }

    [Fact]
    public void What_a_guest_has_asked_for_behind_the_menu_counts_as_well()
    {
        StartLevel(state: SessionState.Hold);
        var service = AddGuest(new OrderWishStep([], 0, 1), new TableIdleWishStep()).CreateWishToken((StationBase)Session.Tables);
        Context.SetState(SessionState.Play);
        service.Complete(new(WishStep.Outcome.Success));
        var stats = Session.Targets.DetailedStats.Value;
        Assert.Equal((1, 1), (stats.BoundWishes, stats.ServedWishes));
    }

    [Theory]
    [InlineData(Targets.Bucks)]
    [InlineData(Targets.Likes)]
    [InlineData(Targets.Guests)]
    public void A_target_is_reached_when_enough_has_been_collected(Targets target)
    {
        Begin(target, 2);
        var progress = Session.Targets.Target!.GetProgress();
        for (var i = 0; i < 3; i++)
        {
            Assert.Equal((i, Math.Max(0, 2 - i), i >= 2), (progress.CurrentValue, progress.Estimated, Session.Targets.IsGoalReached()));
            Session.OperationController.Earned.Add(1, GenericOperationSource.WishOrderCompleted);
            Events.OnClientServiceCompleted.Invoke();
            Serve(AddGuest($"{i}", null, new OrderWishStep([], 0, 2), new TableIdleWishStep()), 1);
        }
    }

    [Theory]
    [InlineData(Constraints.FliesNotAllowed)]
    [InlineData(Constraints.DropNotAllowed)]
    [InlineData(Constraints.MissOrderNotAllowed)]
    public void What_must_not_happen_ends_the_level_at_once(Constraints constraint)
    {
        Begin(Targets.Guests, 0, constraint);
        Assert.True(Session.Targets.IsGoalReached());
        switch (constraint)
        {
            case Constraints.FliesNotAllowed:
                Events.OnTableFliesSpawn.Invoke(new(null!));
                break;
            case Constraints.DropNotAllowed:
                Context.AgentManager.WaiterHands!.TryAdd(new SimpleItemConfig());
                Context.AgentManager.WaiterHands.RemoveSlot(HandSlot.Left);
                break;
            default:
                Serve(AddGuest(new OrderWishStep([], 0, 1), new TableIdleWishStep()), 21);
                break;
        }
        Assert.Equal([$"False ConstraintFailed by {constraint}"], _told);
    }

    [Theory]
    [InlineData(true), InlineData(false)]
    public void What_happens_after_the_end_has_been_announced_does_not_change_it(bool isWon)
    {
        Begin(Targets.Guests, 0, Constraints.DropNotAllowed, Constraints.FliesNotAllowed);
        Events.OnPreLevelCompleted.Invoke(new(isWon));
        Events.OnTableFliesSpawn.Invoke(new(null!));
        Context.AgentManager.WaiterHands!.TryAdd(new SimpleItemConfig());
        Context.AgentManager.WaiterHands.RemoveSlot(HandSlot.Left);
        Assert.True(Session.Targets.IsGoalReached());
        Assert.Empty(_told);
    }

    [Fact]
    public void A_second_chance_forgives_what_broke_a_constraint()
    {
        Begin(Targets.Guests, 0);
        var constraint = new LevelConstraintFliesNotAllowed();
        var told = new List<bool>();
        constraint.OnStatusChanged += changed => told.Add(changed.IsFailed());
        constraint.Initialize(new(Session.OperationController, Session.Targets.DetailedStats));
        Events.OnTableFliesSpawn.Invoke(new(null!));
        Session.ResetTargetsForSecondChance();
        Assert.Equal([false, true, false], told);
    }

    [Fact]
    public void A_goal_that_does_not_exist_is_left_out_and_the_log_names_the_level()
    {
        Begin((Targets)9, 5, (Constraints)9, Constraints.FliesNotAllowed);
        Assert.True(Session.Targets.IsGoalReached());
        Assert.Single(Session.Targets.Constraints);
        Assert.Contains(Logged, static line => line.StartsWith("Level 1-1 has a goal"));
    }
}
