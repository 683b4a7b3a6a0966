using System.Threading;
using Engine;
using Game.Clients;
using Game.Config;
using Game.Level;
using Game.World;

namespace Game.Tutorial;

// Whom and what a lesson needs to be there.
public sealed partial class TutorialActions
{
    /// <summary>Seconds for which somebody sits who is in a hurry.</summary>
    const double ShortestIdle = 1.2;

    /// <summary>How much faster than others somebody comes in for whom the player waits.</summary>
    const float WalkingHurry = 1.6f;

    /// <summary>
    /// The guest who wishes for that at a station, also when he has come to it before. When nobody is in the restaurant, the next guest comes at
    /// once, for the lesson may keep all others away.
    /// </summary>
    public static async Task<(Client Guest, T Wish)> FindWishAsync<T>(CancellationToken token, Predicate<T>? isMeant = null) where T : WishStep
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

    /// <summary>The guest who waits for that, alone or with something else.</summary>
    /// <param name="item">Unknown takes any order.</param>
    public static Task<(Client Guest, OrderWishStep Order)> FindOrderAsync(ItemCode item, CancellationToken token) =>
        FindWishAsync<OrderWishStep>(token, order => item == ItemCode.Unknown || order.RemainingItems.Exists(one => one.Code == item));

    /// <summary>The next guest comes at once, until somebody stands at the desk who wants a table.</summary>
    public async Task<Client> InviteAsync(CancellationToken token)
    {
        var (entering, asking) = (WaitForWishBoundAsync<EnterReceptionWishStep>(token), WaitForWishBoundAsync<TableRequestWishStep>(token));
        using var noInput = LockInput();
        (await WaitForSessionAsync(token)).ForceSpawnClient();
        await Task.WhenAny(entering, asking);
        using var hurry = entering.IsCompletedSuccessfully ? SetClientTimeScale((await entering).Client, WalkingHurry) : null;
        return (await asking).Client;
    }

    /// <summary>Guests read the card and sit only for a moment, for the player can do nothing meanwhile.</summary>
    public IDisposable HurryGuests() => Begin(static async (token, _) =>
    {
        for (var session = await WaitForSessionAsync(token); ; await Wait.NextFrame(token))
            foreach (var guest in ClientsOf(session))
                if (guest.CurrentWish is TableIdleWishStep { ActiveTimer: { IsDisposed: false, Remaining: > ShortestIdle } timer })
                    timer.Tick(timer.Remaining - ShortestIdle);
    });

    /// <summary>The waiter forgets all else, and has this in both hands.</summary>
    public async Task FillHandsAsync(ItemCode item, CancellationToken token)
    {
        var hands = await NeedWaiterHandsAsync(token);
        (await WaitForSessionAsync(token)).AgentManager.ClearQueue(AgentType.Waiter);
        hands.Clear();
        while (Restaurant.Config?.ItemsDB.Get(item) is { } one && hands.TryAdd(one))
        {
        }
    }

    /// <summary>The waiter, and what the player sees of his hands.</summary>
    public async Task<object?[]> FindHandsAsync(CancellationToken token) =>
        [(await WaitForSessionAsync(token)).AgentManager.GetAgentView(AgentType.Waiter), await FindTaggedAsync("LeftHand", token), await FindTaggedAsync("RightHand", token)];
}
