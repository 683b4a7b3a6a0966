using System.Linq;
using Game.Clients;
using Game.Config;
using Game.Equipment;

namespace Game.Tests.Equipment;

public sealed class ToiletTests() : CafeTest(restaurant: 4)
{
    const int UsesUntilDirty = 2, Price = 4;

    ToiletViewPlacement Toilet => Room.Placements.OfType<ToiletViewPlacement>().Single();

    Client Send(string id) => AddGuest(id, null, new GoToToiletWishStep(), new ToiletUseWishStep { Timeout = new(0, 0, 200, 100, 100) }, new ToiletOutWish(), new LeaveWishStep());

    static bool IsWaiting(Client guest) => guest.CurrentWish is ToiletUseWishStep { State: WishStep.WishState.Process };

    [Fact]
    public void One_after_the_other_goes_in_until_somebody_has_to_clean()
    {
        Open(level: 31);
        Client[] guests = [Send("Ann"), Send("Ben"), Send("Cy")];
        var together = 0;
        for (var i = 0; i < 600 && guests.Count(guest => guest.CurrentWish is LeaveWishStep or null) < UsesUntilDirty; i++)
        {
            Play(0.1);
            together = Math.Max(together, guests.Count(guest => guest.CurrentWish is ToiletUseWishStep { State: WishStep.WishState.Completed }));
            Assert.Equal(!Session.Toilet.IsBusy, Toilet.View.Value!.Animator!.GetBool("IsOpen"));
        }
        Assert.Equal(1, together);
        Play(3);
        var last = guests.Single(IsWaiting);
        Assert.Equal((true, false, UsesUntilDirty * Price), (Session.Toilet.IsDirty, Session.Toilet.IsBusy, Session.OperationController.Earned.Total));

        Tap(Toilet);
        Play(6);
        Assert.True(Session.Toilet.IsDirty);   // he had nothing to clean it with
        GiveWaiter(ItemCode.Cleaner);
        Tap(Toilet);
        PlayUntil(() => Session.Toilet.IsCleaning, "the waiter cleans");
        Assert.Equal((false, false), (Toilet.View.Value!.Animator!.GetBool("IsOpen"), Toilet.View.Value.Animator.GetBool("IsDirty")));
        Assert.True(IsWaiting(last));
        PlayUntil(() => last.CurrentWish is LeaveWishStep or null, "the last one has been in, too");
        Assert.Equal(3 * Price, Session.OperationController.Earned.Total);
        Assert.False(Context.AgentManager.IsBusy(Game.Config.AgentType.Waiter));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_boost_cleans_it_at_once_and_sends_the_waiter_back()
    {
        Open(level: 31);
        var guests = Enumerable.Range(0, UsesUntilDirty + 1).Select(i => Send($"guest {i}")).ToArray();
        PlayUntil(() => Session.Toilet is { IsDirty: true, IsBusy: false }, "it is dirty");
        GiveWaiter(ItemCode.Cleaner);
        Tap(Toilet);
        PlayUntil(() => Session.Toilet.IsCleaning, "the waiter cleans");
        Events.OnInstantCleanRequest.Invoke();
        Assert.False(Session.Toilet.IsDirty || Session.Toilet.IsCleaning);
        PlayUntil(() => !Context.AgentManager.IsBusy(Game.Config.AgentType.Waiter), "the waiter is free");
        PlayUntil(() => guests.All(guest => guest.CurrentWish is LeaveWishStep or null), "everybody has been in");
        Assert.Empty(Errors);
    }
}
