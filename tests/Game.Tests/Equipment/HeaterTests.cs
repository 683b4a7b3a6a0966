using System.Linq;
using Engine;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Level;

namespace Game.Tests.Equipment;

/// <summary>The fire of the winter resort, with two seats before it.</summary>
public sealed class HeaterTests() : CafeTest(restaurant: 6)
{
    const double WarmUpSeconds = 6, FireSeconds = 20;

    HeaterViewPlacement Fire => Room.Placements.OfType<HeaterViewPlacement>().Single();

    void Start()
    {
        Open(level: 15);
        LetSomebodyWait();
    }

    Client Freeze(string id, ClientGroup? group = null, double patience = 600) =>
        AddGuest(id, group, new GoToHeaterWishStep(), new HeaterWarmUpWishStep { Timeout = new(0, 0, patience, 1, 1) }, new HeaterWishStep(), new LeaveWishStep());

    void BringWood()
    {
        GiveWaiter(ItemCode.Fuel);
        Tap(Fire);
        PlayUntil(() => Fire.View.Value!.IsWorking.Value, "the fire burns");
    }

    static bool IsSitting(Client guest) => guest.State.Value.HasFlag(ClientStateFlags.Sitting);

    [Fact]
    public void Guests_sit_down_when_the_fire_burns_and_leave_when_they_are_warm()
    {
        Start();
        var guests = new[] { Freeze("Ann"), Freeze("Ben"), Freeze("Cat") };
        PlayUntil(() => guests.All(guest => guest.CurrentWish is HeaterWarmUpWishStep), "all stand in line");
        Play(5);
        Assert.All(guests, guest => Assert.Equal((1f, false), (guest.FreezeEffect.Value, IsSitting(guest))));

        BringWood();
        PlayUntil(() => guests.Count(IsSitting) == 2, "the first two sit");
        Play(WarmUpSeconds / 2);
        Assert.All(guests.Where(IsSitting), guest => Assert.InRange(guest.FreezeEffect.Value, 0.1f, 0.9f));
        PlayUntil(() => guests.Count(guest => guest.CurrentWish is LeaveWishStep or null) == 2, "they go");
        PlayUntil(() => guests.All(guest => guest.CurrentWish is LeaveWishStep or null), "the last one goes");
        Assert.Empty(Errors);
    }

    [Fact]
    public void An_upgrade_behind_the_menu_makes_the_bench_longer()
    {
        Open(level: 15, state: SessionState.Hold);
        LetSomebodyWait();
        var config = Cafe.EquipmentDB.Get<HeaterConfig>()!;
        config.SetActiveLevel(1);
        Fire.SetLevel(1, out _);
        Fire.LoadViewAsync(config).Forget();
        Play(3);
        Assert.Equal((3, 2 * Fire.BenchMargin + 2 * Fire.BenchDistance), (config.Slots, Fire.View.Value!.BenchRenderer!.Size.X));
    }

    [Fact]
    public void While_the_fire_is_out_nobody_gets_warmer()
    {
        Start();
        BringWood();
        Play(FireSeconds - 9);
        var guest = Freeze("Ann");
        PlayUntil(() => IsSitting(guest), "she sits");
        PlayUntil(() => !Fire.View.Value!.IsWorking.Value, "the fire is out");
        Play(0.1);
        var cold = guest.FreezeEffect.Value;
        Play(30);
        Assert.Equal((cold, true), (guest.FreezeEffect.Value, IsSitting(guest)));
        Assert.InRange(cold, 0.1f, 0.99f);
        BringWood();
        PlayUntil(() => guest.CurrentWish is LeaveWishStep or null, "she goes");
    }

    [Fact]
    public void Friends_sit_down_together_and_leave_together()
    {
        Start();
        BringWood();
        var alone = Freeze("alone");
        PlayUntil(() => IsSitting(alone), "somebody has one of the seats");
        var friends = new ClientGroup("friends", ["Ann", "Ben"]);
        var (ann, ben) = (Freeze("Ann", friends), Freeze("Ben", friends));
        PlayUntil(() => IsSitting(ann) || IsSitting(ben), "the friends sit");
        BringWood();
        Assert.False(IsSitting(alone));
        PlayUntil(() => !IsSitting(ann), "they are warm");
        Assert.Equal(ann.CurrentWish is LeaveWishStep or null, ben.CurrentWish is LeaveWishStep or null);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Three_friends_wait_for_three_seats_also_before_the_last_of_them_has_come()
    {
        Start();
        BringWood();
        var friends = new ClientGroup("friends", ["Ann", "Ben", "Cat"]);
        var (ann, ben) = (Freeze("Ann", friends), Freeze("Ben", friends));
        PlayUntil(() => ann.CurrentWish is HeaterWarmUpWishStep && ben.CurrentWish is HeaterWarmUpWishStep, "both stand in line");
        Play(3);
        Assert.False(IsSitting(ann) || IsSitting(ben));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Steps_in_which_friends_wait_for_their_seats_allocate_nothing()
    {
        Start();
        BringWood();
        var alone = Freeze("alone");
        PlayUntil(() => IsSitting(alone), "somebody has one of the seats");
        BringWood();
        var friends = new ClientGroup("friends", ["Ann", "Ben"]);
        var ann = Freeze("Ann", friends);
        Freeze("Ben", friends);
        for (var step = 0; step < 10000 && ann.CurrentWish is not HeaterWarmUpWishStep; step++)
            Play(Step);
        Assert.Equal((true, false), (IsSitting(alone), IsSitting(ann)));
        Assert.Equal(0, Allocation.By(() => Session.FixedTick(0)));
    }

    [Fact]
    public void Who_waits_too_long_in_the_cold_goes()
    {
        Start();
        var guest = Freeze("Ann", patience: 3);
        PlayUntil(() => guest.CurrentWish is LeaveWishStep or null, "she goes");
        Assert.Equal(WishStep.Outcome.Failed, guest.Wishes[1].Result!.Outcome);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_friend_who_comes_when_the_first_one_gives_up_has_his_own_patience()
    {
        Start();
        var friends = new ClientGroup("friends", ["Ann", "Ben"]);
        var ann = Freeze("Ann", friends, patience: 3);
        Play(3 + 2 + Cafe.EquipmentDB.Get<HeaterConfig>()!.BonusPatience + 1);
        var ben = Freeze("Ben", friends);   // he needs as long for the way as she did
        PlayUntil(() => ben.CurrentWish is HeaterWarmUpWishStep, "he is there");
        Assert.Equal((WishStep.Outcome.Failed, true), (ann.Wishes[1].Result?.Outcome, ben.CurrentWish!.PatienceTimer!.IsRunning));

        BringWood();
        PlayUntil(() => IsSitting(ben), "he sits");
        Assert.False(IsSitting(ann));
        Assert.Empty(Errors);
    }
}
