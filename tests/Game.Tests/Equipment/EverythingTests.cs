using System.Linq;
using Engine;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.Models;
using Game.World;
using Xunit;

namespace Game.Tests.Equipment;

/// <summary>A place with one of every kind of equipment. Each guest uses all of it between the door and the door.</summary>
public sealed class EverythingTests() : CafeTest(Assets.Load<RestaurantDB>("databases/places")!.GetRestaurant(2)!)
{
    const int Guests = 6, Seat = 2, Tips = 3, Drink = 10, DrinkWithCoconut = 16, Fruit = 6, Snack = 7, Toilet = 4;

    Client Invite(int number)
    {
        var order = Order(number % 3 == 0 ? ItemCode.Drink2 : ItemCode.Drink1);
        var first = number - number % 2;
        var guest = AddGuest($"guest {number}", new($"friends {first}", [$"guest {first}", $"guest {first + 1}"]),
            new GoToHeaterWishStep(), new HeaterWarmUpWishStep(), new HeaterWishStep(),
            new GoToBuffetWishStep(), Order(ItemCode.Snack7), new BuffetWishStep(),
            new EnterReceptionWishStep(), new TableRequestWishStep(), new ReceptionLeaveWishStep(),
            new GoToTableWishStep(), new TableIdleWishStep { IdleTime = 1 }, order, new TableOutWish(),
            new GoToToiletWishStep(), new ToiletUseWishStep(), new ToiletOutWish(),
            new VendingReturnWishStep(), Order(ItemCode.Snack9), new VendingWishStep(),
            new ReceptionWishStep(), new ReceptionPayWish(), new ReceptionLeaveWishStep(), new LeaveWishStep());
        foreach (var wish in guest.Wishes)
            wish.Timeout = PatienceProfile.Infinite;
        return guest;
    }

    static bool IsHere(Client guest) => guest.CurrentWish is not (null or LeaveWishStep);

    [Theory]
    [InlineData(1, false), InlineData(2, false), InlineData(1, true), InlineData(2, true)]
    public void Two_hundred_taps_a_minute_on_everything_leave_nobody_behind(int seed, bool hasSecondChances)
    {
        var guests = TapAround(seed, mostTaps: 20000, hasSecondChances);
        Assert.True(!guests.Any(IsHere), string.Join(", ", guests.Where(IsHere).Select(guest => guest.CurrentWish!.DebugName)));
        var earned = Session.OperationController.Earned;
        Assert.Equal((Guests * Seat, Guests * Tips, Guests / 3 * (2 * Drink + DrinkWithCoconut) + Guests * (Fruit + Snack + Toilet)),
            (earned.Get(GenericOperationSource.ReceptionTableSelect), earned.Get(GenericOperationSource.ReceptionFinalTips), earned.Get(GenericOperationSource.WishOrderCompleted)));
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(3, 80), InlineData(4, 200), InlineData(5, 400)]
    public void A_level_can_end_whatever_is_going_on(int seed, int taps)
    {
        TapAround(seed, taps);
        Session.FinishLevel("test", LevelEndReason.DebugAction);
        Play(3);
        Context.StopSession();
        Assert.Empty(CountdownTimer.All);
        Assert.Empty(Errors);
    }

    /// <summary>Until all guests have gone, or so many times.</summary>
    /// <param name="hasSecondChances">The level is lost again and again, and always goes on.</param>
    Client[] TapAround(int seed, int mostTaps, bool hasSecondChances = false)
    {
        Engine.Random.Seed(seed);
        var chance = new System.Random(seed);
        Open(level: 50, seconds: 36000);
        var guests = Enumerable.Range(0, Guests).Select(Invite).ToArray();
        var views = Room.Placements.Select(placement => placement.GetInChildren<AnimatedViewBase>()!).ToArray();
        for (var taps = 0; taps < mostTaps && guests.Any(IsHere); taps++)
        {
            if (chance.Next(20) == 0)
                Context.AgentManager.WaiterHands!.RemoveSlot((HandSlot)chance.Next(2));   // the player drops what he cannot use
            else if (chance.Next(4) == 0 && guests[chance.Next(Guests)] is { } guest && IsHere(guest))
                guest.View.ProcessClick();
            else
                views[chance.Next(views.Length)].CastBegin(0, 0, 0);
            if (hasSecondChances && chance.Next(10) == 0)
            {
                Events.OnPreLevelCompleted.Invoke(new(false));
                Events.OnSecondChanceUsed.Invoke();
            }
            Play(hasSecondChances ? Step * chance.Next(1, 30) : 0.3);
        }
        return guests;
    }
}
