using System.Linq;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.World;

namespace Game.Tests.Equipment;

/// <summary>Machines whose ingredient makes a better dish of what the waiter carries.</summary>
public sealed class RecipeTests() : CafeTest(restaurant: 3)
{
    readonly List<string> _wanted = [];

    IAgentHands Hands => Context.AgentManager.WaiterHands!;

    void Start()
    {
        Open(level: 21);
        LetSomebodyWait();
        Events.OnItemsTaken.AddListener(missing => _wanted.AddRange(missing.Items.Select(item => item.Code.ToString())));
    }

    [Theory]
    [InlineData("Food1", "CheeseStation", "Food2")]                       // pizza with cheese
    [InlineData("Drink1 Food1", "CheeseStation", "Drink1 Food2")]         // into the hand in which the pizza was
    [InlineData("Food2 Food1", "GreensStation", "Food2 Food3")]           // the simpler one first
    [InlineData("Food2 Drink1", "GreensStation", "Food4 Drink1")]         // everything on it
    [InlineData("Drink1", "CheeseStation", "Drink1")]                     // nothing goes with it
    [InlineData("Food4 Food4", "CheeseStation", "Food4 Food4")]
    public void The_waiter_makes_the_best_of_what_he_carries(string carried, string machine, string expected)
    {
        Start();
        foreach (var code in carried.Split(' '))
            GiveWaiter(Enum.Parse<ItemCode>(code));
        Tap(Machine(machine));
        Play(8);
        Assert.Equal(expected, string.Join(' ', Hands.Items.OrderBy(hand => hand.Key).Select(hand => hand.Value.Code)));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_comes_with_nothing_hears_what_the_ingredient_goes_with()
    {
        Start();
        Tap(Machine("CheeseStation"));
        Play(5);
        Assert.Equal(["Food1"], _wanted);
        Assert.False(Context.AgentManager.IsBusy(AgentType.Waiter));
    }

    [Theory]
    [InlineData(ItemCode.Food2, "", "Food2 Food1")]       // without the pizza there is no use in the cheese
    [InlineData(ItemCode.Food2, "Food1", "Food2")]
    [InlineData(ItemCode.Food4, "Food1", "Food4 Food2")]
    [InlineData(ItemCode.Food4, "Food3", "Food4")]        // whoever has begun with the herbs lacks only the cheese
    public void Machines_ask_each_other_for_what_a_dish_begins_with(ItemCode wanted, string carried, string expected)
    {
        Start();
        if (carried != "")
            GiveWaiter(Enum.Parse<ItemCode>(carried));
        Events.OnItemsTaken.Invoke(new(Item(wanted), Hands, Table("TableDouble1")));
        Play(1);
        Assert.Equal(expected, string.Join(' ', _wanted));
    }

    [Theory]
    [InlineData(1), InlineData(2)]
    public void Two_taps_keep_the_waiter_for_a_second_pizza_when_two_are_ordered_with_something_on_them(int ordered)
    {
        Open(level: 21);
        AddGuest("hungry", null, new AutoTableWishStep { AutoTableId = Table("TableDouble1").Id }, new GoToTableWishStep { PlaceImmediately = true },
            Order([.. Enumerable.Repeat(ItemCode.Food3, ordered)]));
        Play(5);
        for (var i = 0; i < 2; i++)
            Tap(Machine("PizzaOven"));
        Play(12);
        Assert.Equal(Enumerable.Repeat(Item(ItemCode.Food1), ordered), Hands.Items.Values);
    }

    [Fact]
    public void Who_is_called_away_from_his_work_has_again_what_he_brought()
    {
        Start();
        var station = Machine("CheeseStation");
        var steps = WorkAt(station, int.MaxValue);
        foreach (var interrupted in (int[])[1, steps / 2, steps - 1, steps])
        {
            Hands.Clear();
            WorkAt(station, interrupted);
            Events.OnPreLevelCompleted.Invoke(new(false));
            Events.OnSecondChanceUsed.Invoke();
            Play(3);
            Assert.Equal([Item(interrupted == steps ? ItemCode.Food2 : ItemCode.Food1)], Hands.Items.Values);
            Assert.False(station.IsWorking.Value);
        }
        Assert.Empty(Errors);
    }

    /// <summary>Until it is done, or for so many steps.</summary>
    int WorkAt(ProductionMachineViewPlacement station, int most)
    {
        GiveWaiter(ItemCode.Food1);
        Tap(station);
        while (!station.IsWorking.Value)
            Play(Step);
        var steps = 0;
        for (; steps < most && station.IsWorking.Value; steps++)
            Play(Step);
        return steps;
    }

    [Fact]
    public void What_finds_no_free_hand_waits_at_the_machine()
    {
        Start();
        GiveWaiter(ItemCode.Food1);
        GiveWaiter(ItemCode.Drink1);
        var station = Machine("CheeseStation");
        Tap(station);
        PlayUntil(() => station.IsWorking.Value, "he works");
        Assert.True(Hands.TryAdd(Item(ItemCode.Universal)));
        Play(3);
        Assert.DoesNotContain(Item(ItemCode.Food2), Hands.Items.Values);
        Hands.Clear();
        Tap(station);
        Play(3);
        Assert.Equal([Item(ItemCode.Food2)], Hands.Items.Values);
    }
}
