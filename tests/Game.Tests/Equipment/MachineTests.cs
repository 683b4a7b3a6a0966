using System.Linq;
using Game.Boosts;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.World;

namespace Game.Tests.Equipment;

public sealed class MachineTests : CafeTest
{
    IAgentHands Hands => Context.AgentManager.WaiterHands!;

    bool IsBusy => Context.AgentManager.IsBusy(AgentType.Waiter);

    static int Ready(ProductionMachineViewPlacement machine) => machine.View.Value!.Animator!.GetInteger("Available");

    [Fact]
    public void A_machine_fills_its_places_and_goes_on_when_one_is_free()
    {
        var config = Cafe.EquipmentDB.Get<MachineConfig>(EquipmentType.Food1Machine)!;
        config.SetActiveLevel(1);
        Open(level: 9);
        LetSomebodyWait();
        var machine = Machine("WaffleMachine");
        Play(config.Period + 0.1);
        Assert.Equal((1, true), (Ready(machine), machine.IsWorking.Value));
        Play(config.Period + 0.1);
        Assert.Equal((2, false), (Ready(machine), machine.IsWorking.Value));
        Assert.Equal(2, machine.View.Value!.SlotRenderers.Count(place => place.Get<Engine.SpriteRenderer>()!.Sprite != null));

        Tap(machine);
        PlayUntil(() => Hands.Contains(ItemCode.Food1), "the waiter takes a waffle");
        Assert.Equal((1, true), (Ready(machine), machine.IsWorking.Value));
        Play(config.Period + 0.1);
        Assert.Equal(2, Ready(machine));
    }

    [Fact]
    public void Who_comes_with_full_hands_takes_nothing_and_is_free_a_second_later()
    {
        Open(level: 3);
        LetSomebodyWait();
        var machine = Machine("CoffeeMachine");
        GiveWaiter(ItemCode.Cleaner);
        GiveWaiter(ItemCode.Cleaner);
        Tap(machine);
        Play(0.7);
        Assert.True(IsBusy);
        Play(1);
        Assert.False(IsBusy);
        Play(3);
        Assert.Equal(1, Ready(machine));
        Assert.DoesNotContain(Item(ItemCode.Drink1), Hands.Items.Values);
    }

    /// <summary>An impatient player taps once more while the waiter stands there. That is no second order.</summary>
    [Theory]
    [InlineData(false), InlineData(true)]
    public void Who_comes_too_early_waits_for_the_dish_before_he_does_anything_else(bool isPlayerImpatient)
    {
        Open(level: 3);
        LetSomebodyWait();
        var machine = Machine("CoffeeMachine");
        Tap(machine);
        Play(1.5);
        Assert.Equal((0, true), (Hands.Items.Count, IsBusy));
        if (isPlayerImpatient)
            Tap(machine);
        Play(0.1);
        Tap(Machine("CleanerStorage"));
        Play(Cafe.EquipmentDB.Get<MachineConfig>(EquipmentType.Drink1Machine)!.Period - 1.4);
        Assert.Equal([Item(ItemCode.Drink1)], Hands.Items.Values);
        Play(8);
        Assert.Equal([Item(ItemCode.Drink1), Item(ItemCode.Cleaner)], Hands.Items.OrderBy(static hand => hand.Key).Select(static hand => hand.Value));
    }

    [Fact]
    public void Who_waits_for_a_dish_remembers_four_more_errands_and_does_them_afterwards()
    {
        Open(level: 3);
        LetSomebodyWait();
        var refused = 0;
        Events.OnServentaQueueDepleted.AddListener(_ => { refused++; });
        Tap(Machine("CoffeeMachine"));
        Play(1.5);
        Assert.Equal((0, true), (Hands.Items.Count, IsBusy));
        foreach (var table in (string[])["TableDouble1", "TableSingle1", "TableDouble1", "TableSingle1", "TableDouble1"])
        {
            Assert.Equal(0, refused);
            Tap(Table(table));
            Play(0.3);   // in the meantime he comes here anew
        }
        Assert.Equal(1, refused);
        Play(5);
        Assert.Equal([Item(ItemCode.Drink1)], Hands.Items.Values);
        PlayUntil(() => !Context.AgentManager.HasWork(AgentType.Waiter), "he does all that he was asked to do");
    }

    /// <summary>A lesson may let the waiter forget that he waits for a dish.</summary>
    [Theory]
    [InlineData(false), InlineData(true)]
    public void Two_taps_before_the_waiter_is_there_bring_two_dishes(bool hasForgottenToWait)
    {
        Open(level: 3);
        LetSomebodyOrder(ItemCode.Drink1, ItemCode.Drink1);
        if (hasForgottenToWait)
        {
            Tap(Machine("CoffeeMachine"));
            Play(1.5);
            Context.AgentManager.ClearQueue(AgentType.Waiter);
            Play(5);
            Waiter.SetPosition(Room.Transform.Find("WaiterStart")!.Position);
        }
        Tap(Machine("CoffeeMachine"));
        Tap(Machine("CoffeeMachine"));
        Play(0.1);
        Tap(Machine("CleanerStorage"));
        Play(9);
        Assert.Equal([Item(ItemCode.Drink1), Item(ItemCode.Drink1)], Hands.Items.Values);
    }

    [Theory]
    [InlineData(false, ItemCode.Cleaner), InlineData(true, ItemCode.Drink1)]
    public void Two_taps_keep_the_waiter_for_a_second_dish_only_when_a_guest_who_is_there_will_want_it(bool willAnotherOrder, ItemCode second)
    {
        Open(level: 3);
        LetSomebodyOrder(ItemCode.Drink1);
        if (willAnotherOrder)
            AddGuest("next", null, Visit(Order(ItemCode.Drink1)));
        Play(5);
        Tap(Machine("CoffeeMachine"));
        Tap(Machine("CoffeeMachine"));
        Play(0.1);
        Tap(Machine("CleanerStorage"));
        Play(8);
        Assert.Equal([Item(ItemCode.Drink1), Item(second)], Hands.Items.OrderBy(static hand => hand.Key).Select(static hand => hand.Value));
    }

    void LetSomebodyOrder(params ItemCode[] dishes) => AddGuest("hungry", null, new AutoTableWishStep { AutoTableId = Room.Placements.OfType<TableViewPlacement>().First().Id },
        new GoToTableWishStep { PlaceImmediately = true }, Order(dishes));

    [Fact]
    public void The_cloth_never_runs_out()
    {
        Open();
        LetSomebodyWait();
        for (var i = 0; i < 2; i++)
            Tap(Machine("CleanerStorage"));
        PlayUntil(() => Hands.IsFull, "the waiter has two");
        Assert.All(Hands.Items.Values, item => Assert.Equal(ItemCode.Cleaner, item.Code));
        Assert.Equal(1, Ready(Machine("CleanerStorage")));
    }

    [Fact]
    public void A_boost_makes_machines_faster()
    {
        Modifiers.Add(new MultiplyModifier(0.5), ModifierKind.TimerScale);
        Open(level: 3);
        LetSomebodyWait();
        Play(2.1);
        Assert.Equal(1, Ready(Machine("CoffeeMachine")));
    }

    [Fact]
    public void Machines_that_the_player_has_also_work_in_earlier_levels()
    {
        Open(level: 9);
        StartLevel(Cafe, Room, level: 2);
        LetSomebodyWait();
        Play(5);
        Assert.Equal(1, Ready(Machine("WaffleMachine")));
    }

    [Fact]
    public void Behind_the_menu_the_waiter_only_walks_to_the_machine()
    {
        Open(level: 3, state: Game.Level.SessionState.Hold);
        LetSomebodyWait();
        Tap(Machine("CoffeeMachine"));
        Play(5);
        var (place, waiter) = (Machine("CoffeeMachine").GetAgentCoordinates().Position, Waiter.Transform.Position);
        Assert.Equal((place.X, place.Y), (waiter.X, waiter.Y));
        Assert.Equal((0, false), (Hands.Items.Count, IsBusy));
    }

    [Fact]
    public void Nothing_stands_ready_any_more_when_the_player_has_left_the_level()
    {
        Open(level: 9);
        LetSomebodyWait();
        PlayUntil(() => Ready(Machine("WaffleMachine")) == 1, "a waffle is ready");
        Context.StopSession();
        Play(1);
        Assert.Equal(0, Ready(Machine("WaffleMachine")));
    }

    [Fact]
    public void When_the_level_is_over_the_machines_stand_still()
    {
        Open(level: 9);
        LetSomebodyWait();
        Play(1);
        Session.FinishLevel("test", Game.Level.LevelEndReason.DebugAction);
        Play(10);
        Assert.Equal((false, 0), (Machine("WaffleMachine").IsWorking.Value, Ready(Machine("WaffleMachine"))));
        Context.StopSession();
        Assert.Empty(Game.Clients.CountdownTimer.All);
        Assert.Empty(Errors);
    }
}
