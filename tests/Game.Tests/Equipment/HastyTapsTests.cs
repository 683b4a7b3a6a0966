using System.Linq;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Models;
using Game.World;

namespace Game.Tests.Equipment;

public sealed class HastyTapsTests : CafeTest
{
    const int Guests = 16, CoffeePrice = 6, WafflePrice = 10;

    [Theory]
    [InlineData(1), InlineData(2), InlineData(3)]
    public void Two_hundred_taps_a_minute_leave_nobody_behind_lose_no_dish_and_let_nobody_pay_twice(int seed)
    {
        Engine.Random.Seed(seed);
        var chance = new Random(seed);
        Open(level: 14, seconds: 7200);
        var guests = Enumerable.Range(0, Guests).Select(Invite).ToArray();
        var tables = Room.Placements.OfType<TableViewPlacement>().ToArray();
        var machines = Room.Placements.OfType<ProductionMachineViewPlacement>()
            .Where(static machine => machine.ProductCode is ItemCode.Cleaner or ItemCode.Drink1 or ItemCode.Food1).ToArray();
        var (hands, made, thrownAway) = (Context.AgentManager.WaiterHands!, new List<ItemCode>(), new List<ItemCode>());
        Events.OnItemProduced.AddListener(product => made.Add(product.Item));
        for (var taps = 0; taps < 12000 && guests.Any(IsHere); taps++)
        {
            switch (chance.Next(8))
            {
                case 0:
                    Tap(Desk());
                    break;
                case 1:
                    Tap(Desk("ReceptionOut"));
                    break;
                case 2:
                    Tap(tables[chance.Next(tables.Length)]);
                    break;
                case 3 or 4 or 5:
                    Tap(machines[chance.Next(machines.Length)]);
                    break;
                case 6 when hands.IsFull:
                    thrownAway.Add(hands.Items[HandSlot.Left].Code);
                    hands.RemoveSlot(HandSlot.Left);
                    break;
                default:
                    if (guests[chance.Next(Guests)] is { } guest && IsHere(guest))
                        guest.View.ProcessClick();
                    break;
            }
            Play(0.3);
        }
        Assert.DoesNotContain(guests, IsHere);
        var earned = Session.OperationController.Earned;
        Assert.Equal((Guests * 2, Guests * 3, Guests / 2 * (CoffeePrice + WafflePrice)), (earned.Get(GenericOperationSource.ReceptionTableSelect),
            earned.Get(GenericOperationSource.ReceptionFinalTips), earned.Get(GenericOperationSource.WishOrderCompleted)));
        Assert.All(machines.Where(machine => machine.ProductCode != ItemCode.Cleaner), machine => Assert.Equal(made.Count(item => item == machine.ProductCode),
            Guests / 2 + thrownAway.Count(item => item == machine.ProductCode) + hands.Items.Values.Count(item => item.Code == machine.ProductCode) + Ready(machine)));
        Assert.Empty(Errors);
    }

    /// <summary>Every third one brings a friend.</summary>
    Client Invite(int number)
    {
        var group = (number % 4) switch
        {
            1 => new ClientGroup($"friends {number}", [$"guest {number}", $"guest {number + 1}"]),
            2 => new ClientGroup($"friends {number - 1}", [$"guest {number - 1}", $"guest {number}"]),
            _ => null,
        };
        var guest = AddGuest($"guest {number}", group, Visit(new TableIdleWishStep { IdleTime = 1 }, Order(number % 2 == 0 ? ItemCode.Drink1 : ItemCode.Food1), new TableIdleWishStep { IdleTime = 2 }));
        foreach (var wish in guest.Wishes)
            wish.Timeout = PatienceProfile.Infinite;
        return guest;
    }

    static bool IsHere(Client guest) => guest.CurrentWish is not (null or LeaveWishStep);

    static int Ready(ProductionMachineViewPlacement machine) => machine.View.Value!.Animator!.GetInteger("Available");
}
