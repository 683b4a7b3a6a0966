using System.Linq;
using Engine;
using Game.Clients;
using Game.Config;
using Game.World;
using Element = Game.Config.ClientSequenceJConfig.ClientSequenceElement;
using Node = Game.Config.ClientSequenceJConfig.DerandomizedSequence.DerandomizedNode;

namespace Game.Tests.Clients;

/// <summary>Who comes to a level, and with which wishes. The restaurant is that of the night city.</summary>
public sealed class GuestPlanTests : GameTest
{
    readonly RestaurantConfig _restaurant = Assets.Load<RestaurantDB>("databases/restaurants")!.GetRestaurant(2)!;
    readonly System.Random _random = new(1);
    readonly FormulasEvaluator _formulas = GuestPatience.Create();

    static ClientTraitJConfig Trait(string id, int orders, params (ItemCode Item, int Priority, float Weight)[] options)
    {
        var trait = new ClientTraitJConfig();
        ClientTraitJConfig.IWriteAccess write = trait;
        (write.Id, write.Name, write.OrdersCount) = (id, id, new(orders, orders));
        (write.TableDelay, write.OrdersPeriod, write.Views) = (new(2, 2), new(4, 4), [ClientViewType.Girl1]);
        foreach (var (item, priority, weight) in options)
        {
            ClientTraitJConfig.JOrder.IWriteAccess order = new ClientTraitJConfig.JOrder();
            (order.Items, order.Priority, order.Weight) = ([item], priority, weight);
            write.Orders.Add((ClientTraitJConfig.JOrder)order);
        }
        return trait;
    }

    ItemCode[] Order(ClientTraitJConfig trait, int level = 10) =>
        [.. trait.ConstructDerandomized(_restaurant, new(2, level), _random).Orders.Select(static order => order.Items.Single())];

    [Fact]
    public void Orders_come_in_the_places_that_suit_them_and_the_likely_ones_more_often()
    {
        var trait = Trait("guest", 2, (ItemCode.Food1, 1, 1), (ItemCode.Drink1, 1, 3), (ItemCode.Drink2, 2, 5));
        var drinks = 0;
        for (var i = 0; i < 400; i++)
        {
            var orders = Order(trait);
            Assert.NotEqual(ItemCode.Drink2, orders[0]);
            Assert.Equal(ItemCode.Drink2, orders[1]);
            drinks += orders[0] == ItemCode.Drink1 ? 1 : 0;
        }
        Assert.InRange(drinks, 260, 340);
    }

    [Fact]
    public void Nobody_looks_like_one_of_those_who_came_right_before_him()
    {
        var trait = Trait("guest", 0);
        ((ClientTraitJConfig.IWriteAccess)trait).Views = [ClientViewType.Girl1, ClientViewType.Girl2, ClientViewType.Man1, ClientViewType.Man2];
        var traits = new ClientTraitJDB();
        ((ClientTraitJDB.IWriteAccess)traits).DB = [trait];
        var plan = new ClientSequenceJConfig([.. Enumerable.Range(1, 12).Select(static at => new Element("guest", new(at, at), false, 0, 0, 0, 0, 0, 0))]);
        var looks = plan.ConstructDerandomized(traits, _restaurant, new(2, 1), _random).Nodes.ConvertAll(static node => node.Trait.ViewType);
        for (var i = 3; i < looks.Count; i++)
            Assert.Equal(4, looks.Skip(i - 3).Take(4).Distinct().Count());
    }

    [Fact]
    public void Guests_without_a_known_look_still_come()
    {
        var trait = Trait("guest", 0);
        ((ClientTraitJConfig.IWriteAccess)trait).Views = [];
        var plan = new ClientSequenceJConfig([Guest("guest", 1, 1), Guest("guest", 2, 2)]).ConstructDerandomized(Traits(trait), _restaurant, new(2, 1), _random);
        Assert.Equal([ClientViewType.Unknown, ClientViewType.Unknown], plan.Nodes.Select(static node => node.Trait.ViewType));
    }

    [Fact]
    public void Without_a_suitable_order_the_nearest_takes_its_place()
    {
        var orders = Order(Trait("guest", 2, (ItemCode.Drink2, 3, 1), (ItemCode.Food1, 1, 1), (ItemCode.Drink1, 1, 1)));
        Assert.NotEqual(ItemCode.Drink2, orders[0]);
        Assert.Equal(ItemCode.Drink2, orders[1]);
        Assert.Empty(Errors);
    }

    [Fact]
    public void What_cannot_be_made_yet_is_not_ordered_and_the_log_names_the_level()
    {
        var trait = Trait("guest", 3, (ItemCode.Food1, 1, 0), (ItemCode.Drink1, 1, 0), (ItemCode.Ingredient5, 1, 1));
        Assert.Equal([ItemCode.Drink1], Order(trait, level: 1));
        Assert.Contains(Logged, static line => line.Contains("Ingredient5 not found"));
        Assert.Contains(Logged, static line => line.Contains("Level 2-1: guest wants to order 3 times, but only 1"));
    }

    static ClientTraitJDB Traits(params ClientTraitJConfig[] traits)
    {
        var table = new ClientTraitJDB();
        ((ClientTraitJDB.IWriteAccess)table).DB = traits;
        return table;
    }

    static Element Guest(string trait, int from, int to, bool grouped = false, int chance = 0) => new(trait, new(from, to), grouped, chance, chance, chance, chance, chance, chance);

    List<Node> Plan(params Element[] guests) =>
        new ClientSequenceJConfig(guests).ConstructDerandomized(Traits(Trait("a", 0), Trait("b", 0)), _restaurant, new(2, 7), _random).Nodes;

    [Fact]
    public void A_group_comes_together_and_only_warms_up_together()
    {
        var plan = Plan(Guest("a", 10, 20, chance: 100), Guest("b", 0, 0, grouped: true), Guest("a", 0, 0, grouped: true, chance: 100), Guest("b", 5, 5, chance: 100));
        Assert.Equal((5, null, true, true), (plan[0].TimeToArrive, plan[0].GroupId, plan[0].UseToilet, plan[0].UseHeater));
        var first = plan[1];
        Assert.InRange(first.TimeToArrive, 10, 20);
        Assert.All(plan.Skip(1), (node, i) => Assert.Equal((first.GroupId, first.TimeToArrive + i * 0.5f, true, false),
            (node.GroupId, node.TimeToArrive, node.UseHeater, node.UseToilet | node.UseVending | node.UsePhotoZone | node.UseBuffet | node.OrderPreDish)));
        Assert.Equal(4, plan.Select(static node => node.Id).Distinct().Count());
    }

    [Fact]
    public void Who_comes_at_the_start_sits_already_with_his_friends_and_groups_are_first()
    {
        var plan = Plan(Guest("b", 0, 0), Guest("a", 0, 0), Guest("b", 0, 0), Guest("a", 0, 0, grouped: true));
        Assert.All(plan, static node => Assert.Equal(ClientSequenceJConfig.NodeFlags.HotStart, node.Flags));
        Assert.Equal(["a", "b", "a", "b"], plan.Select(static node => node.Trait.Id));
        Assert.Equal([true, true, false, false], plan.Select(static node => node.GroupId != null));
    }

    [Fact]
    public void A_guest_whom_nobody_knows_stays_away_and_his_friends_come_without_him()
    {
        var plan = Plan(Guest("a", 3, 3), Guest("nobody", 7, 7), Guest("a", 0, 0, grouped: true), Guest("b", 0, 0, grouped: true));
        Assert.Equal([3, 7, 7.5f], plan.Select(static node => node.TimeToArrive));
        Assert.Null(plan[0].GroupId);
        Assert.Equal(plan[1].GroupId, plan[2].GroupId);
        Assert.Contains(Logged, static line => line.Contains("Level 2-7: guest 2 stays away, there is no trait \"nobody\""));
    }

    string Visit(IWishListBuilder builder, Node node) => string.Join(", ", builder.BuildWishList(node, new(2, 10), _restaurant, _formulas).Select(static wish =>
        wish is TableIdleWishStep idle ? $"{idle.IdleTime:0.#} s" : wish.DebugName + (wish.Timeout.Total > 0 ? $" {wish.Timeout[PatiencePhase.Green]}" : "")));

    Node Node(int orders, ClientSequenceJConfig.NodeFlags flags = default)
    {
        var sequence = new ClientSequenceJConfig([Guest("guest", 5, 5)]);
        var node = sequence.ConstructDerandomized(Traits(Trait("guest", orders, (ItemCode.Food1, 1, 1), (ItemCode.Drink1, 2, 1))), _restaurant, new(2, 10), _random).Nodes[0];
        node.Flags = flags;
        return node;
    }

    [Fact]
    public void A_guest_is_seated_eats_pays_and_goes() => Assert.Equal(
        "->InReception, ?Table? 30, Reception->, ->Table, 2 s, Food1 10, 4 s, Drink1 10, 1.5 s, 1.5 s, Table->, ->InReception, ReceptionPay 40, Reception->, GET OUT!",
        Visit(new RestaurantWishListBuilder(), Node(2)));

    [Fact]
    public void Who_is_there_from_the_start_waits_at_a_table_and_who_orders_nothing_stays_longer() => Assert.Equal(
        "?AutoSnack?, ?AutoTable?, ->Table, <Ready>, 1.5 s, 1.5 s, Table->, ->InReception, ReceptionPay Infinity, Reception->, GET OUT!",
        Visit(new RestaurantWishListBuilder(), Node(0, ClientSequenceJConfig.NodeFlags.HotStart | ClientSequenceJConfig.NodeFlags.InfinityTimeouts)));

    [Fact]
    public void At_a_stall_guests_only_order() => Assert.Equal("->Stall, <Ready>, Food1 10, Stall->, GET OUT!",
        Visit(new StallWishListBuilder(), Node(1, ClientSequenceJConfig.NodeFlags.HotStart)));
}
