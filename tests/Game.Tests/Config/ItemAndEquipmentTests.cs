using System.Linq;
using Engine;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.World;

namespace Game.Tests.Config;

/// <summary>The rules of dishes and machines, tried out in the restaurants themselves.</summary>
public sealed class ItemAndEquipmentTests : GameTest
{
    static RestaurantConfig Restaurant(int number) => Assets.Load<RestaurantDB>("databases/restaurants")!.GetRestaurant(number)!;

    [Theory]
    [InlineData(LevelSelector.Max, 1, 2, 2)]
    [InlineData(LevelSelector.Min, 1, 2, 1)]
    [InlineData(LevelSelector.Avg, 1, 2, 2)]    // halves go to the even neighbour
    [InlineData(LevelSelector.Avg, 2, 3, 2)]
    [InlineData(LevelSelector.OnlySecond, 1, 2, 2)]
    public void A_dish_is_as_good_as_its_parts(LevelSelector selector, int first, int second, int result)
    {
        var (a, b) = (new OrderableItemConfig(), new OrderableItemConfig());
        a.SetActiveLevel(first);
        b.SetActiveLevel(second);
        Assert.Equal(result, new ItemRecipe { ResultLevelSelector = selector, FirstComponent = a, SecondComponent = b }.ResultLevel);
        Assert.Equal(first, new ItemRecipe { FirstComponent = a, SecondComponent = new CleanerItemConfig() }.ResultLevel);
    }

    [Fact]
    public void A_pizza_with_everything_is_made_in_two_ways_and_costs_what_is_on_it()
    {
        var items = Restaurant(3).ItemsDB;
        BaseItemConfig Item(ItemCode code) => items.Get(code)!;
        var everything = (CompositeOrderableItemConfig)Item(ItemCode.Food4);
        Assert.True(items.TryFindComposite(Item(ItemCode.Ingredient2), Item(ItemCode.Food2), out var one) && one == everything);
        Assert.True(items.TryFindComposite(Item(ItemCode.Food3), Item(ItemCode.Ingredient1), out var other) && other == everything);
        Assert.False(items.TryFindComposite(Item(ItemCode.Food1), Item(ItemCode.Food1), out _));
        Assert.Equal([ItemCode.Food1, ItemCode.Ingredient1, ItemCode.Ingredient2], RecipeExpander.Expand(everything, true).Select(i => i.Code));
        Assert.Equal(12 + 5 + 4, everything.Price);
        Assert.Equal(2, everything.RecipeDepth);
    }

    [Theory]
    [InlineData(5, false)]
    [InlineData(6, true)]
    public void A_dish_is_served_when_there_is_a_machine_for_each_of_its_parts(int level, bool served)
    {
        var pizzeria = Restaurant(3);
        Assert.Equal(served, new OrderValidator().Validate(pizzeria.ItemsDB.Get(ItemCode.Food3)!, pizzeria.EquipmentDB, new(3, level)));
    }

    [Fact]
    public void Whoever_watches_a_machine_hears_of_every_new_level_once()
    {
        var machine = Restaurant(1).EquipmentDB.Get<MachineConfig>(EquipmentType.Drink1Machine)!;
        var heard = new List<int>();
        using (machine.Subscribe(_ => heard.Add(machine.ActiveLevel)))
        {
            machine.SetActiveLevel(0);
            machine.SetActiveLevel(9);
        }
        machine.SetActiveLevel(1);
        Assert.Equal([0, 9], heard);
        machine.SetActiveLevel(9);
        Assert.Equal((2, 3, 1), (machine.Period, machine.Slots, machine.ProductionPerStep));   // beyond the last level the last one counts
    }

    [Fact]
    public void Numbers_of_the_server_take_the_place_of_those_that_were_built_in()
    {
        var lodge = Restaurant(6).EquipmentDB;
        var (heater, table) = (lodge.Get<HeaterConfig>()!, lodge.Get<TableConfig>()!);
        new HeaterConfigPatcher().Apply(heater, 0, EquipmentParameter.Slots, 1);
        Assert.Equal(2, heater.Slots);   // nobody warms up alone
        new HeaterConfigPatcher().Apply(heater, 0, EquipmentParameter.Slots, 3.9);
        Assert.Equal(3, heater.Slots);
        new TableConfigPatcher().Apply(table, 0, EquipmentParameter.Patience, 0.1);
        Assert.Equal((double)0.1f, table.BonusPatience);
        new TableConfigPatcher().Apply(table, 0, EquipmentParameter.Production, 7);
        new TableConfigPatcher().Apply(table, 99, EquipmentParameter.AssignationPrice, 77);
        Assert.Equal(77, table.GetLevelConfig(table.LevelsCount - 1)!.AssignationPrice);
        new TableConfigPatcher().Apply(table, 0, EquipmentParameter.LevelLock, double.PositiveInfinity);
        Assert.Equal(int.MinValue, table.RestaurantLevelLock);
    }

    [Fact]
    public void An_item_shows_its_first_picture_where_it_has_none_of_its_own()
    {
        var views = ItemViewReference.Parse("StandingIdle items/coffee-1, GrabbedInUse items/coffee-1-sip");
        var (held, sipped) = (views.LoadView(ItemViewKind.GrabbedIdle), views.LoadView(ItemViewKind.GrabbedInUse));
        Assert.Same(held, views.LoadView(ItemViewKind.GrabbedIdle));
        GameLoop.Play(0.2);
        Assert.Equal(("items/coffee-1", new Vector2(1, 0.5f) * held.Result!.Size), (held.Result!.Name, held.Result.Pivot));
        Assert.Equal("items/coffee-1-sip", sipped.Result!.Name);
    }
}
