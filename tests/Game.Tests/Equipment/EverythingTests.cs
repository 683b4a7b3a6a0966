using System.Linq;
using Engine;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.Models;
using Game.World;
using static Game.Clients.WishRouteTemplates;

namespace Game.Tests.Equipment;

/// <summary>A place with one of every kind of equipment. Each guest uses all of it between the door and the door.</summary>
public sealed class EverythingTests() : CafeTest(Assets.Load<RestaurantDB>("databases/places")!.GetRestaurant(2)!)
{
    const int Guests = 6, Seat = 2, Tips = 3, Drink = 10, DrinkWithCoconut = 16, Fruit = 6, Snack = 7, Toilet = 4;

    /// <summary>Chance alone needs up to 21,000 taps until everybody has what he wants. Whoever is still here after so many is stuck.</summary>
    const int Enough = 100_000;

    /// <param name="patience">Seconds that he waits for each of his wishes.</param>
    Client Invite(int number, double patience = double.PositiveInfinity)
    {
        var order = Order(number % 3 == 0 ? ItemCode.Drink2 : ItemCode.Drink1);
        var first = number - number % 2;
        var guest = AddGuest($"guest {number}", new($"friends {first}", [$"guest {first}", $"guest {first + 1}"]), [
            .. When(AllServed, new GoToHeaterWishStep(), new HeaterWarmUpWishStep()), .. When(HeaterReached, new HeaterWishStep()),
            .. When(AllServed, new GoToBuffetWishStep(), Order(ItemCode.Snack7)), .. When(BuffetReached, new BuffetWishStep()),
            .. When(AllServed, new EnterReceptionWishStep(), new TableRequestWishStep()), .. When(ReceptionEntered, new ReceptionLeaveWishStep()),
            .. When(HasTable, new GoToTableWishStep()), .. When(HasTableNoMissedOrder, new TableIdleWishStep { IdleTime = 1 }, order), .. When(HasTable, new TableOutWish(),
                new GoToToiletWishStep(), new ToiletUseWishStep(), new ToiletOutWish(),
                new VendingReturnWishStep(), Order(ItemCode.Snack9)), .. When(VendingReached, new VendingWishStep()),
            .. When(HasTable, new ReceptionWishStep(), new ReceptionPayWish(), new ReceptionLeaveWishStep()), new LeaveWishStep()]);
        foreach (var wish in guest.Wishes)
            wish.Timeout = double.IsInfinity(patience) ? PatienceProfile.Infinite : new(0, 0, patience, 1, 1);
        return guest;
    }

    static WishStep[] When(WishRouteTemplates rule, params WishStep[] steps)
    {
        foreach (var step in steps)
            step.Precondition = rule;
        return steps;
    }

    static bool IsHere(Client guest) => guest.CurrentWish is not (null or LeaveWishStep);

    [Theory]
    [InlineData(1, false), InlineData(2, false), InlineData(1, true), InlineData(2, true)]
    public void Two_hundred_taps_a_minute_on_everything_leave_nobody_behind(int seed, bool hasSecondChances)
    {
        var guests = TapAround(seed, Enough, hasSecondChances);
        Assert.True(!guests.Any(IsHere), string.Join(", ", guests.Where(IsHere).Select(guest => guest.CurrentWish!.DebugName)));
        var earned = Session.OperationController.Earned;
        Assert.Equal((Guests * Seat, Guests * Tips, Guests / 3 * (2 * Drink + DrinkWithCoconut) + Guests * (Fruit + Snack + Toilet)),
            (earned.Get(GenericOperationSource.ReceptionTableSelect), earned.Get(GenericOperationSource.ReceptionFinalTips), earned.Get(GenericOperationSource.WishOrderCompleted)));
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(1), InlineData(3)]
    public void Whoever_loses_his_patience_anywhere_goes_and_keeps_nobody_waiting(int seed)
    {
        var chance = new System.Random(seed);
        var guests = TapAround(seed, Enough, hasSecondChances: true, _ => chance.Next(1, 200));
        Assert.True(!guests.Any(IsHere), string.Join(", ", guests.Where(IsHere).Select(guest => guest.CurrentWish!.DebugName)));
        var taken = new List<TableViewPlacement>();
        Session.Tables.GetTablesByOccupancy(taken, isOccupied: true);
        Assert.Empty(taken);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_locked_table_neither_takes_guests_nor_calls_the_waiter_until_it_is_opened()
    {
        Open(level: 50);
        AddGuest("guest", null, Visit());
        var table = Room.Placements.OfType<TableViewPlacement>().Single(static table => table.CanBeLocked);
        Session.Equipment.SetTableState(table.Id, default(TableState).Locked());
        PlayUntil(() =>
        {
            Tap(Desk());
            return table.View.Value!.Animator!.GetBool("IsHighlighted");
        }, "a table is wanted");
        Assert.Equal((true, false), (table.View.Value!.Animator!.GetBool("IsLocked"), table.View.Value.Animator.GetBool("IsSelectable")));
        Tap(table);
        Play(1);
        Assert.False(Session.Tables.TryGetClientTable("guest", out _, out _));
        Assert.Equal((false, true), (Context.AgentManager.IsBusy(AgentType.Waiter), Waiter.IsTargetReached));

        Session.Equipment.SetTableState(table.Id, default);
        Tap(table);
        Play(1);
        Assert.True(Session.Tables.TryGetClientTable("guest", out var given, out _));
        Assert.Same(table, given);
    }

    [Fact]
    public void Nobody_waits_for_a_table_that_is_locked_while_it_is_being_wiped()
    {
        Open(level: 50);
        LetGuestWaitForTable();
        var table = Room.Placements.OfType<TableViewPlacement>().Single(static table => table.CanBeLocked);
        Wipe(table);
        Events.OnTableRequest.Invoke(new("guest", null, default));
        Tap(table);
        Play(0.1);
        Assert.True(IsOffered(table));
        Session.Equipment.SetTableState(table.Id, default(TableState).Locked());
        Play(0.1);
        Session.Equipment.SetTableState(table.Id, default);
        Play(5);
        Assert.Equal(CleanState.Clean, StateOf(table));
        Assert.False(Session.Tables.TryGetClientTable("guest", out _, out _));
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
    Client[] TapAround(int seed, int mostTaps, bool hasSecondChances = false, Func<int, double>? patience = null)
    {
        Engine.Random.Seed(seed);
        var chance = new System.Random(seed);
        Open(level: 50, seconds: 36000);
        var guests = Enumerable.Range(0, Guests).Select(number => Invite(number, patience?.Invoke(number) ?? double.PositiveInfinity)).ToArray();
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
