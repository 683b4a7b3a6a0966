using System.Linq;
using Engine;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.World;

namespace Game.Tests.World;

/// <summary>The waiter as he is seen in a restaurant. The test is his controller.</summary>
public sealed class WaiterAnimatorTests : GameTest
{
    const int LeftHand = 2, RightHand = 3, Gesture = 4;

    readonly AgentHands _hands = new(new());
    readonly Emitter<IAgentSignal> _signals = new();
    readonly ReactiveValue<FacingSide> _facing = new();
    readonly ReactiveValue<AgentInteraction> _interaction = new();
    readonly ItemsDB _items = Assets.Load<RestaurantDB>("databases/restaurants")!.GetRestaurant(1)!.ItemsDB;
    readonly WaiterAnimator _waiter;

    public WaiterAnimatorTests()
    {
        new SceneObject("Core").Add<SVCore.CoreBehaviour>().Enabled = false;   // it is only there for its clocks
        var body = Assets.Template("templates/room/waiter")!.Copy();
        body.SetActive(true);
        _waiter = body.Get<WaiterAnimator>()!;
        body.Get<ServentaAgentView>()!.BindModel(new(_hands, _signals, _facing, _interaction, new ReactiveValue<DishKind>(), new ReactiveValue<CountdownTimer?>()));
        GameLoop.Play(0.5);
    }

    void Take(params ItemCode[] codes)
    {
        foreach (var code in codes)
            Assert.True(_hands.TryAdd(_items.Get(code)!));
        GameLoop.Play(0.5);
    }

    /// <summary>What is in the near hand and what in the far one.</summary>
    (string Near, string Far) Seen => (Held("near"), Held("far"));

    string Held(string arm)
    {
        var (figure, data) = (_waiter.Skeleton.Figure!, _waiter.Skeleton.Data!);
        return string.Join(' ', ((string[])["dish-", "food-"]).Select(place => figure.Skin!.Get(data.FindSlot(place + arm), "item")?.Fill?.Name).Where(static name => name != null));
    }

    string StateOf(int layer) => ((string[])["Free", "Tray", "Item", "Give", "HandsFull", "Shrug", "ShakeHead", "LookAtWatch"]).First(_waiter.Animator.GetCurrentState(layer).IsName);

    [Fact]
    public void What_he_carries_changes_arms_when_he_turns()
    {
        Take(ItemCode.Drink1, ItemCode.Cleaner);
        var (coffee, cloth) = Seen;
        Assert.Equal(("Tray", "Item"), (StateOf(LeftHand), StateOf(RightHand)));
        Assert.True(coffee.Contains("coffee") && cloth.Contains("cleaner"), $"{coffee}, {cloth}");

        _facing.Value = FacingSide.Right;
        GameLoop.Play(0.5);
        Assert.Equal((cloth, coffee), Seen);
        Assert.Equal(new Vector3(-1, 1, 1), _waiter.ViewRoot.LocalScale);

        _facing.Value = FacingSide.Left;
        GameLoop.Play(0.05);
        _facing.Value = FacingSide.Right;
        GameLoop.Play(0.5);
        Assert.Equal(new Vector3(-1, 1, 1), _waiter.ViewRoot.LocalScale);
    }

    [Fact]
    public void Work_takes_both_hands()
    {
        Take(ItemCode.Drink1);
        _interaction.Value = AgentInteraction.WashInteraction;
        GameLoop.Play(0.5);
        Assert.Equal(("", ""), Seen);
        _interaction.Value = AgentInteraction.None;
        GameLoop.Play(0.5);
        Assert.NotEqual(("", ""), Seen);
    }

    [Fact]
    public void What_he_prepares_is_before_him_as_long_as_that_takes()
    {
        foreach (var (does, isThere) in ((AgentInteraction, bool)[])[(AgentInteraction.None, false), (AgentInteraction.ComplexInteraction, true), (AgentInteraction.RubInteraction, false)])
        {
            _interaction.Value = does;
            GameLoop.Play(0.5);
            Assert.Equal(isThere, _waiter.PrepareAnimator!.Transform.LocalScale.X > 0);
        }
    }

    [Fact]
    public void He_refuses_with_a_gesture_for_each_reason()
    {
        foreach (var (signal, gesture) in ((IAgentSignal, string)[])[(new ItemMissingSignal([]), "Shrug"), (InventoryFullSignal.Instance, "HandsFull"),
            (ItemNotReadySignal.Instance, "LookAtWatch"), (EmptyOrderSignal.Instance, "ShakeHead"), (AgentVictorySignal.Instance, "Free")])
        {
            _signals.OnNext(signal);
            GameLoop.Play(0.2);
            Assert.Equal(gesture, StateOf(Gesture));
            GameLoop.Play(1);   // in which he stands there
            Assert.Equal("Free", StateOf(Gesture));
        }
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_serves_after_all_looks_sad_no_longer()
    {
        Take(ItemCode.Drink1);
        _signals.OnNext(EmptyOrderSignal.Instance);
        GameLoop.Play(0.2);
        _hands.Clear();
        GameLoop.Play(0.2);
        Assert.Equal("Free", StateOf(Gesture));
    }
}
