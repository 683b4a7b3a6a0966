using System.Linq;
using System.Reactive.Threading.Tasks;
using System.Threading;
using Engine;
using Engine.Streams;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.Models;
using Game.Progression;
using Game.Ui;
using Game.World;
using SVCore;

namespace Game.Tutorial;

// What happens in the game, to be waited for. Waiting for an event hears only those that come from now on.
public sealed partial class TutorialActions
{
    /// <summary>Equipment of one kind in the order of the room. Empty while no room is there.</summary>
    public IReadOnlyList<T> GetPlacements<T>() where T : BaseViewPlacement => Restaurant.View is { } room ? room.GetPlacements<T>() : [];

    /// <summary>The first piece of equipment of one kind.</summary>
    /// <param name="id">The id of the one that is meant. Without it, any will do.</param>
    public T? GetPlacement<T>(string? id = null) where T : BaseViewPlacement =>
        GetPlacements<T>().FirstOrDefault(placement => string.IsNullOrEmpty(id) || placement.Id == id);

    public Task WaitForStateAsync<T>(CancellationToken token) where T : BaseState => Context.States.WaitForState<T>(token);

    /// <summary>Waits until a window is open. A lesson whose window does not open ends.</summary>
    public Task<T> WaitForContextActiveAsync<T>(CancellationToken token = default) where T : BaseContext =>
        FindAsync(static () => CoreHub.ContextManager.Get<T>() is { } window && window.IsActive() ? window : null, typeof(T).Name, token);

    /// <summary>Waits until the player is in another state. While the lesson locks its states, dialogs do not count.</summary>
    public async Task WaitForStateChangeAsync(CancellationToken token = default)
    {
        var states = Context.States;
        var before = states.Current;
        await Wait.NextFrame(token);
        await Wait.Until(HasChanged, token);

        bool HasChanged()
        {
            if (states.IsBusy || states.Current is not { } now || now == before)
                return false;
            return now.StateType != StateType.Common || !scenario.AreStatesLocked;
        }
    }

    public static async Task<GameSessionContext> WaitForSessionAsync(CancellationToken token = default)
    {
        var session = CoreHub.ContextManager.Get<GameSessionContext>();
        await session.WaitForInitialization.WaitAsync(token);
        return session;
    }

    public static async Task WaitForSessionStateAsync(SessionState state, CancellationToken token = default)
    {
        var session = await WaitForSessionAsync(token);
        await Wait.Until(() => session.State == state, token);
    }

    public async Task WaitForSessionStartAsync(CancellationToken token = default) =>
        await WaitForEventAsync(static events => events.OnSessionStart, token);

    public async Task<GameEvents> WaitForGameEventsAsync(CancellationToken token) => _events ??= (await WaitForSessionAsync(token)).Events;

    /// <returns>Null while the restaurant has no waiter.</returns>
    public async Task<IAgentHands?> WaitForWaiterHandsAsync(CancellationToken token = default) =>
        _hands ??= (await WaitForSessionAsync(token)).AgentManager.WaiterHands;

    /// <summary>Finds the waiter's hands. The lesson ends when the restaurant has no waiter.</summary>
    public async Task<IAgentHands> NeedWaiterHandsAsync(CancellationToken token) =>
        await WaitForWaiterHandsAsync(token) ?? throw new LessonLostException("a waiter");

    public async Task<T> WaitForEventAsync<T>(Func<GameEvents, IObservable<T>> channel, CancellationToken token = default) =>
        await channel(await WaitForGameEventsAsync(token)).Take(1).ToTask(token);

    /// <summary>Waits until a station takes on a wish of one kind.</summary>
    public Task<(Client Client, T Wish)> WaitForWishBoundAsync<T>(CancellationToken token = default) where T : WishStep =>
        WaitForEventAsync(static events => WishesOf<T>(events.OnClientWishBinded), token);

    /// <summary>Waits until a guest is done with a wish of one kind, whether he got what he wanted or not.</summary>
    public Task<(Client Client, T Wish)> WaitForWishCompletedAsync<T>(CancellationToken token = default) where T : WishStep =>
        WaitForEventAsync(static events => WishesOf<T>(events.OnClientWishCompleted), token);

    /// <summary>Waits until somebody orders the item, alone or with something else.</summary>
    public Task<(Client Client, OrderWishStep Order)> WaitForOrderAsync(ItemCode item, CancellationToken token = default) =>
        WaitForEventAsync(events => OrdersOf(events, item), token);

    static IObservable<(Client Client, OrderWishStep Order)> OrdersOf(GameEvents events, ItemCode item) =>
        WishesOf<OrderWishStep>(events.OnClientWishBinded).Where(order => order.Wish.Items.Any(ordered => ordered.Code == item));

    static IObservable<(Client Client, T Wish)> WishesOf<T>(IObservable<GameEvents.ClientWishArgs> channel) where T : WishStep =>
        channel.Where(static told => told.Wish is T).Select(static told => (told.Client, (T)told.Wish));

    /// <summary>Hurries a guest through everything else until he comes to a wish of one kind.</summary>
    public static async Task SkipToWishAsync<T>(IClient client, CancellationToken token = default) where T : WishStep
    {
        for (; client.CurrentWish is not T; await Wait.NextFrame(token))
            if (client.CurrentWish?.ActiveTimer is { IsDisposed: false } timer)
                timer.Expire();
    }

    /// <returns>The machine that has made the item.</returns>
    public async Task<ProductionMachineViewPlacement> WaitForItemProducedAsync(ItemCode item, CancellationToken token = default)
    {
        var done = await WaitForEventAsync(events => events.OnItemProduced.Where(produced => produced.Item == item), token);
        return done.Machine;
    }

    /// <summary>Waits until the waiter has the item in his hands.</summary>
    public Task WaitForItemTakenAsync(ItemCode item, CancellationToken token = default) =>
        WaitForHandsItemsAsync(item, ItemCode.Unknown, token: token);

    /// <summary>Waits until the waiter does not have the item in his hands any more.</summary>
    public Task WaitForItemGoneAsync(ItemCode item, CancellationToken token = default) =>
        WaitForHandsItemsAsync(item, ItemCode.Unknown, inverted: true, token);

    /// <summary>Waits until the waiter has both items in his hands.</summary>
    /// <param name="item1">Unknown asks for nothing. The same item twice asks for two of it.</param>
    /// <param name="item2"><inheritdoc cref="WaitForHandsItemsAsync" path="/param[@name='item1']"/></param>
    /// <param name="inverted">Waits until he does not have both any more.</param>
    public async Task WaitForHandsItemsAsync(ItemCode item1, ItemCode item2, bool inverted = false, CancellationToken token = default)
    {
        var hands = await NeedWaiterHandsAsync(token);
        await Wait.Until(() => Hold(hands, item1, item2) != inverted, token);
    }

    static bool Hold(IAgentHands hands, ItemCode item1, ItemCode item2)
    {
        var count = item1 == item2 ? 2 : 1;
        return IsThere(item1) && IsThere(item2);

        bool IsThere(ItemCode item) => item == ItemCode.Unknown || Count(hands, item) >= count;
    }

    public static int Count(IAgentHands hands, ItemCode item) => hands.Items.Values.Count(held => held.Code == item);

    /// <summary>Waits until a table is in one of these states.</summary>
    public static async Task WaitForTableAsync(string tableId, CleanState[] states, CancellationToken token = default)
    {
        var session = await WaitForSessionAsync(token);
        var tables = new List<TableViewPlacement>();
        await Wait.Until(() =>
        {
            session.Tables?.GetTablesByCleanState(tables, states);
            return tables.Exists(table => table.Id == tableId);
        }, token);
    }

    /// <returns>True when the level was won.</returns>
    public async Task<bool> WaitForLevelResultAsync(CancellationToken token = default)
    {
        var result = await WaitForEventAsync(static events => events.OnLevelCompleted, token);
        return result.IsCompleted;
    }

    /// <summary>Waits until new equipment has been shown to the player.</summary>
    public Task WaitForEquipmentUpgradeAsync(CancellationToken token = default) =>
        Restaurant.WaitForEquipmentUpgradeAsync().WaitAsync(token);

    public static async Task WaitForEnhancementStateAsync(string id, DeliveryState state, CancellationToken token = default)
    {
        var upgrades = CoreHub.ContextManager.Get<EnhancementsContext>();
        await upgrades.ObserveEnhancementState(id).Where(upgrade => upgrade.DeliveryState == state).Take(1).ToTask(token);
    }

    /// <summary>Waits until the kitchen shows an upgrade.</summary>
    public static Task WaitForEnhancementSelectedAsync(string id, CancellationToken token = default)
    {
        var shop = CoreHub.ContextManager.Get<UIEnhancementShopContext>();
        return Wait.Until(() => shop.SelectedEnhancement == id, token);
    }

    /// <summary>Waits until equipment stands in its place. A lesson about equipment that the restaurant does not have ends.</summary>
    public static async Task WaitForViewAsync(BaseViewPlacement? placement, CancellationToken token = default)
    {
        if (placement is not { CurrentLevel: >= 0 })
            throw new LessonLostException("equipment that the restaurant does not have");
        await Wait.Until(() => placement.IsViewInstantiated, token);
        await Wait.Seconds(placement.ShownView!.ShowDuration, token);
    }

    /// <summary>Lets deliveries come again, and unpacks what has arrived.</summary>
    /// <param name="strictCall">True to wait first until something is on its way.</param>
    public async Task ShowDeliveredEnhancementsAsync(bool strictCall, CancellationToken token = default)
    {
        using var page = scenario.HoldPage();
        Context.GameFeatures.Unlock(scenario, GameFeature.EnhancementDeliveries);
        var upgrades = await WaitForContextActiveAsync<EnhancementsContext>(token);
        if (strictCall)
            await Wait.Until(() => upgrades.HasAnyDelivering, token);
        if (!upgrades.HasAnyDelivering)
            return;
        await Wait.Until(() => upgrades.HasAnyDelivered, token);
        DeliveryGuide.OpenBox(DeliveryGuide.ToMenu);
        await Wait.NextFrame(token);
    }
}
