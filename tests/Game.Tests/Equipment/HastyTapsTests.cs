using System.Linq;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Models;
using Xunit;

namespace Game.Tests.Equipment;

public sealed class HastyTapsTests : CafeTest
{
    const int Guests = 16, CoffeePrice = 6, WafflePrice = 10;

    [Theory]
    [InlineData(1), InlineData(2), InlineData(3)]
    public void Two_hundred_taps_a_minute_leave_nobody_behind_and_let_nobody_pay_twice(int seed)
    {
        Engine.Random.Seed(seed);
        var chance = new Random(seed);
        Open(level: 14, seconds: 7200);
        var guests = Enumerable.Range(0, Guests).Select(Invite).ToArray();
        var tables = Room.Placements.OfType<TableViewPlacement>().ToArray();
        for (var taps = 0; taps < 6000 && guests.Any(IsHere); taps++)
        {
            FillHands(guests, tables);
            switch (chance.Next(4))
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

    /// <summary>As if the waiter had been at the right machine just now.</summary>
    void FillHands(Client[] guests, TableViewPlacement[] tables)
    {
        var hands = Context.AgentManager.WaiterHands!;
        if (hands.IsFull)
            hands.Clear();
        if (guests.FirstOrDefault(guest => guest.CurrentWish is OrderWishStep { IsComplete: false }) is { CurrentWish: OrderWishStep order } && !hands.Contains(order.RemainingItems[0]))
            hands.TryAdd(order.RemainingItems[0]);
        if (!hands.Contains(ItemCode.Cleaner) && tables.Any(table => table.View.Value!.Animator!.GetInteger("TableState") is 1 or 2))
            hands.TryAdd(Item(ItemCode.Cleaner));
    }
}
