using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.Tests.Level;
using Game.World;

namespace Game.Tests.World;

public sealed class AgentTests : LevelTest
{
    readonly List<string> _log = [];

    AgentManager Agents => Context.AgentManager;

    IStation Station => Session.Targets;

    sealed class Spot(string name, float x) : IPlacement
    {
        public string GetId() => name;

        public PlacementSlotPoint GetAgentCoordinates() => new(new(x, 0, 0), FacingSide.Left);

        public Vector3 GetCounterPosition() => default;
    }

    /// <summary>The agent is free again when he has told that he was there.</summary>
    AgentTask Task(Spot target, AgentTaskFlags flags = AgentTaskFlags.None) => new(AgentType.Waiter, Station, target, flags, handle =>
    {
        _log.Add($"at {target.GetId()}");
        handle.Dispose();
    });

    [Fact]
    public void An_agent_goes_from_task_to_task()
    {
        StartLevel();
        AddGuest(new ReadyWishStep()).CreateWishToken(Station);
        var (a, b) = (new Spot("a", 3), new Spot("b", 1));
        foreach (var spot in (Spot[])[a, b, a])
            Assert.True(Agents.TrySubmit(Task(spot)));
        Play(0.5);
        Assert.Empty(_log);
        Play(4);
        Assert.Equal(["at a", "at b", "at a"], _log);
        Assert.False(Agents.IsBusy(AgentType.Waiter));
    }

    [Fact]
    public void A_station_keeps_an_agent_as_long_as_it_needs_him()
    {
        StartLevel();
        AddGuest(new ReadyWishStep()).CreateWishToken(Station);
        var next = new Spot("next", 2);
        Agents.TrySubmit(new(AgentType.Waiter, Station, new Spot("work", 0), onArrived: handle =>
        {
            handle.SetInteraction(AgentInteraction.WashInteraction);
            handle.Wait(1).Subscribe(_ => handle.MoveTo(new Vector3(1, 0, 0), _ =>
            {
                _log.Add("done");
                handle.Dispose();
                Assert.Equal("Disposed!", Assert.Throws<InvalidOperationException>(() => handle.SetFacing(FacingSide.Left)).Message);
            }));
        }));
        Agents.TrySubmit(Task(next));
        Play(0.9);
        Assert.True(Agents.IsBusy(AgentType.Waiter));
        Play(2);
        Assert.Equal(["done", "at next"], _log);
    }

    [Fact]
    public void A_queue_takes_four_tasks_and_no_repetition()
    {
        StartLevel();
        var refused = 0;
        Events.OnServentaQueueDepleted.AddListener(_ => { refused++; });
        var (a, b) = (new Spot("a", 5), new Spot("b", 1));
        bool[] taken = [Submit(a), Submit(a), Submit(b), Submit(a), Submit(b), Submit(a)];
        Assert.Equal([true, false, true, true, true, false], taken);
        Assert.Equal(1, refused);
        using (Features.Lock(this, GameFeature.AgentQueues))
        {
            Agents.CancelAllTasks();
            Assert.Equal([true, false], (bool[])[Submit(a), Submit(b)]);
        }

        bool Submit(Spot spot) => Agents.TrySubmit(Task(spot, AgentTaskFlags.IgnoreSequentialRequests));
    }

    [Fact]
    public void A_disposed_task_leaves_the_queue_and_an_ended_level_takes_none()
    {
        StartLevel();
        AddGuest(new ReadyWishStep()).CreateWishToken(Station);
        var (first, second) = (Task(new("a", 5)), Task(new("b", 1)));
        Agents.TrySubmit(first);
        Agents.TrySubmit(second);
        Play(Step);
        first.Dispose();
        Play(0.5);
        Assert.Equal(["at b"], _log);

        Events.OnPreLevelCompleted.Invoke(new(true));
        Assert.Equal((AgentInteraction.Victory, false), (Agents.SharedInteraction.Value, Agents.TrySubmit(Task(new("c", 0)))));
        Events.OnSecondChanceUsed.Invoke();
        Assert.True(Agents.TrySubmit(Task(new("c", 0))));
        Events.OnEquipmentUpgradeBegin.Invoke();
        Assert.False(Agents.TrySubmit(Task(new("d", 0))));
    }

    [Fact]
    public void Who_is_stopped_while_he_arrives_serves_nobody()
    {
        StartLevel();
        AddGuest(new ReadyWishStep()).CreateWishToken(Station);
        Agents.TrySubmit(Task(new("a", 1)));
        Events.OnServentaQueueChanged.AddListener(change =>
        {
            if (Agents.IsBusy(change.Agent))
                Agents.Stop(emptyHands: false);
        });
        Play(2);
        Assert.Empty(_log);
        Assert.False(Agents.IsBusy(AgentType.Waiter));
        Assert.Empty(Errors);
    }

    [Fact]
    public void An_agent_keeps_his_new_body_when_the_old_one_goes()
    {
        var body = AddAgent(AgentType.Waiter);
        Events.OnAgentSpawned.Invoke(new(AgentType.Waiter, body));
        Waiter.SceneObject.DestroyNow();
        Events.OnAgentDestroyed.Invoke(new(AgentType.Waiter, Waiter));
        Assert.Same(body, Agents.GetAgentView(AgentType.Waiter));
        body.SceneObject.DestroyNow();
        Events.OnAgentDestroyed.Invoke(new(AgentType.Waiter, body));
        Assert.Null(Agents.GetAgentView(AgentType.Waiter));
    }

    [Fact]
    public void Two_hands_carry_two_items()
    {
        var (hands, told) = (new AgentHands(Features), new List<string>());
        hands.Changed += () => told.Add("changed");
        hands.HandsFull += () => told.Add("full");
        hands.RemoveFailed += () => told.Add("not there");
        BaseItemConfig tea = new SimpleItemConfig(), cake = new SimpleItemConfig();
        Assert.Equal([true, true, false], (bool[])[hands.TryAdd(tea), hands.TryAdd(tea), hands.TryAdd(cake)]);
        Assert.True(hands.Remove(tea));
        Assert.Equal(HandSlot.Right, Assert.Single(hands.Items).Key);
        hands.TryAdd(cake);
        Assert.Same(cake, hands.Items[HandSlot.Left]);
        hands.RemoveSlot(HandSlot.Right);
        Assert.False(hands.Remove(tea));
        Assert.Equal(["changed", "changed", "full", "changed", "changed", "changed", "not there"], told);
        Features.Lock(this, GameFeature.WaiterCanTakeItems);
        Assert.False(hands.TryAdd(tea));
    }
}
