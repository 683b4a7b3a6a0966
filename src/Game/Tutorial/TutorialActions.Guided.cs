using System.Threading;
using Engine;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.World;

namespace Game.Tutorial;

// What lessons ask for again and again.
public sealed partial class TutorialActions
{
    /// <summary>Seconds after which an idle waiter is not going to do it any more.</summary>
    const float SecondsUntilIdle = 0.5f;

    /// <summary>
    /// Asks for a tap on a machine until the waiter has what it gives. He may be refused: nothing is ready yet, or his hands are full.
    /// </summary>
    public async Task AskToFetchAsync(DialogPhraseKey key, ProductionMachineViewPlacement? machine, ItemCode item, CancellationToken token)
    {
        do
            await AskForTapAsync(key, machine, token, PhraseOptions.PauseGame, pauseModelTime: true);
        while (!await IsFetchedAsync(item, token));
    }

    /// <summary>Lets a machine that works by itself have something ready, so that nobody has to wait for it.</summary>
    public async Task FillAsync(ProductionMachineViewPlacement machine, CancellationToken token)
    {
        var (session, restaurant) = (await WaitForSessionAsync(token), Restaurant.Config!);
        if (restaurant.EquipmentDB.Get<MachineConfig>(machine.Code) is { ProductionMode: ProductionMode.Auto } && session.TryGetMachine(machine.ProductCode, out var works))
            works.AddProduct(restaurant.ItemsDB.Get(machine.ProductCode)!);
    }

    /// <summary>The player waits until the waiter has the thing. False when he has come back without it.</summary>
    public async Task<bool> IsFetchedAsync(ItemCode item, CancellationToken token)
    {
        var (session, hands) = (await WaitForSessionAsync(token), await WaitForWaiterHandsAsync(token) ?? throw new LessonLostException("a waiter"));
        using var noInput = LockInput();
        for (var idle = 0f; idle < SecondsUntilIdle; await Wait.NextFrame(token))
        {
            if (Hold(hands, item, ItemCode.Unknown))
                return true;
            idle = session.AgentManager.HasWork(AgentType.Waiter) ? 0 : idle + Time.Delta;
        }
        return false;
    }

    /// <summary>
    /// The guest who waits for that, also when he has ordered before. When nobody is in the restaurant, the next guest comes at once, for the
    /// lesson may keep all others away.
    /// </summary>
    /// <param name="item">Unknown takes any order.</param>
    public static async Task<(Client Guest, OrderWishStep Order)> FindOrderAsync(ItemCode item, CancellationToken token)
    {
        for (var session = await WaitForSessionAsync(token); ; await Wait.NextFrame(token))
        {
            var guests = ClientsOf(session);
            foreach (var guest in guests)
                if (guest.CurrentWish is OrderWishStep { State: WishStep.WishState.Process } order && (item == ItemCode.Unknown || order.RemainingItems.Exists(one => one.Code == item)))
                    return (guest, order);
            if (guests.Count > 0)
                continue;
            if (session.EstimatedClients == 0)
                throw new LessonLostException($"a guest who orders {item}");
            session.ForceSpawnClient();
        }
    }

    /// <summary>Shows who has ordered, and waits until the player sends the waiter there.</summary>
    public async Task AskToServeAsync(DialogPhraseKey key, Client guest, CancellationToken token)
    {
        using (HighlightClientTable(guest))
            await AskForTapAsync(key, guest, token, PhraseOptions.PauseGame, pauseModelTime: true);
    }

    /// <summary>The player looks on for a moment of real time.</summary>
    public async Task PauseForLookingAsync(float seconds, CancellationToken token)
    {
        using var noInput = LockInput();
        await Wait.UnscaledSeconds(seconds, token);
    }

    /// <summary>Speaks about something that is lit, with an arrow over it, until the player taps.</summary>
    public async Task PresentAsync(DialogPhraseKey key, object? target, CancellationToken token)
    {
        ShowHint(target);
        using (Highlight(target))
            await ShowPhraseAsync(key, PhraseOptions.PauseGame, token: token);
    }
}
