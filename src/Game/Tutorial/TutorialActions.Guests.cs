using System.Threading;
using Engine;
using Game.Clients;
using Game.Config;
using Game.Level;
using SVCore;

namespace Game.Tutorial;

// Sees to it that the guests are there whom a lesson needs, and that the waiter is ready for them.
public sealed partial class TutorialActions
{
    /// <summary>Seconds for which a guest in a hurry sits before he goes on.</summary>
    const double ShortestIdle = 1.2;

    /// <summary>How much faster than others a guest comes in for whom the player waits.</summary>
    const float WalkingHurry = 1.6f;

    /// <summary>
    /// Finds the guest who has a wish of one kind at a station, also when he has come there before. When nobody is in the restaurant, the
    /// next guest comes at once, for the lesson may keep all others away.
    /// </summary>
    public static async Task<(Client Guest, T Wish)> FindWishAsync<T>(CancellationToken token, Predicate<T>? isMeant = null)
        where T : WishStep
    {
        for (var session = await WaitForSessionAsync(token); ; await Wait.NextFrame(token))
        {
            var guests = ClientsOf(session);
            foreach (var guest in guests)
                if (guest.CurrentWish is T { State: WishStep.WishState.Process } wish && isMeant?.Invoke(wish) != false)
                    return (guest, wish);
            if (guests.Count > 0)
                continue;
            if (session.EstimatedClients == 0)
                throw new LessonLostException($"a guest with a {typeof(T).Name}");
            session.ForceSpawnClient();
        }
    }

    /// <summary>Finds the guest who waits for an item, alone or with something else.</summary>
    /// <param name="item">Unknown takes any order.</param>
    public static Task<(Client Guest, OrderWishStep Order)> FindOrderAsync(ItemCode item, CancellationToken token) =>
        FindWishAsync<OrderWishStep>(token, order => item == ItemCode.Unknown || order.RemainingItems.Exists(left => left.Code == item));

    /// <summary>Lets the next guest come at once, and waits until somebody stands at the desk who wants a table.</summary>
    public async Task<Client> InviteAsync(CancellationToken token)
    {
        var entering = WaitForWishBoundAsync<EnterReceptionWishStep>(token);
        var asking = WaitForWishBoundAsync<TableRequestWishStep>(token);
        using var noInput = LockInput();
        (await WaitForSessionAsync(token)).ForceSpawnClient();
        await Task.WhenAny(entering, asking);
        using var hurry = entering.IsCompletedSuccessfully ? SetClientTimeScale((await entering).Client, WalkingHurry) : null;
        return (await asking).Client;
    }

    /// <summary>Lets the administrator help nobody until the result is disposed. Taps on the desk wait for that.</summary>
    public IDisposable HoldAdministrator()
    {
        var staff = CoreHub.ContextManager.Get<GameSessionContext>().AgentManager;
        var handle = Hold(() => staff.SetHeld(AgentType.Admin, false));
        staff.SetHeld(AgentType.Admin, true);
        return handle;
    }

    /// <summary>Lets guests read the card and sit only for a moment, for the player can do nothing meanwhile.</summary>
    public IDisposable HurryGuests() => Begin(static async (token, _) =>
    {
        for (var session = await WaitForSessionAsync(token); ; await Wait.NextFrame(token))
            foreach (var guest in ClientsOf(session))
                if (guest.CurrentWish is TableIdleWishStep { ActiveTimer: { IsDisposed: false, Remaining: > ShortestIdle } timer })
                    timer.Tick(timer.Remaining - ShortestIdle);
    });

    /// <summary>Lets the waiter finish what he is busy with, and forget all else that he was to do.</summary>
    public async Task LetWaiterFinishAsync(CancellationToken token)
    {
        var staff = (await WaitForSessionAsync(token)).AgentManager;
        using var noInput = LockInput();
        staff.ClearQueue(AgentType.Waiter);
        await Wait.While(() => staff.IsBusy(AgentType.Waiter), token);
    }

    /// <summary>Puts the item into both hands of the waiter, when he has finished what he is busy with.</summary>
    public async Task FillHandsAsync(ItemCode item, CancellationToken token)
    {
        var hands = await NeedWaiterHandsAsync(token);
        await LetWaiterFinishAsync(token);
        hands.Clear();
        if (Restaurant.Config?.ItemsDB.Get(item) is not { } given)
            return;
        while (hands.TryAdd(given))
        {
        }
    }

    /// <summary>Finds the waiter and what the player sees of his hands, to be lit together.</summary>
    public async Task<object?[]> FindHandsAsync(CancellationToken token)
    {
        var staff = (await WaitForSessionAsync(token)).AgentManager;
        return [staff.GetAgentView(AgentType.Waiter), await FindTaggedAsync("LeftHand", token), await FindTaggedAsync("RightHand", token)];
    }
}
