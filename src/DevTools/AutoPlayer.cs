using System.Linq;
using Engine;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Events;
using Game.Level;
using Game.World;
using SVCore;

namespace DevTools;

/// <summary>
/// Plays levels by tapping what a player would tap, so that developers can watch one to its end. Knows nothing but what can be seen, and
/// sends nobody who is still busy.
/// </summary>
public sealed class AutoPlayer : Behaviour
{
    const float SecondsBetweenTaps = 0.25f;

    readonly List<Client> _clients = [];
    readonly List<TableViewPlacement> _tables = [], _others = [];
    GameEvents.TableRequestArgs? _request;
    GameEvents? _events;
    GameSession? _session;
    float _wait;

    protected override void OnUpdate()
    {
        _wait -= Time.Delta;
        if (_wait > 0 || CoreHub.ContextManager?.Get<GameSessionContext>() is not { State: SessionState.Play, IsLevelCompleted: false, Session: { } session })
            return;
        _wait = SecondsBetweenTaps;
        _session = session;
        if (_events != session.Events)
        {
            _events = session.Events;
            _events.OnTableRequest.AddListener(request => { _request = request; });
        }
        session.Clients.CopyClientsTo(_clients);
        LeadAdministrator();
        LeadWaiter();
    }

    bool IsFree(AgentType agent) => !_session!.AgentManager.IsBusy(agent) && _session.AgentManager.GetAgentView(agent) is { IsTargetReached: true };

    void LeadAdministrator()
    {
        if (_request is { Cancellation.IsCancellationRequested: false } request && _session!.AgentManager.IsBusy(AgentType.Admin))
        {
            if (FindTable(Math.Max(request.GroupIds?.Count ?? 1, 1)) is { } free)
                Tap(free);
            return;
        }
        _request = null;
        if (!IsFree(AgentType.Admin))
            return;
        if (_clients.Exists(static client => client.CurrentWish is ReceptionPayWish { State: WishStep.WishState.Process }))
            Tap(Desk(static desk => desk.IsCheckOut));
        else if (_clients.Find(static client => client.CurrentWish is TableRequestWishStep { State: WishStep.WishState.Process }) is { } next && FindTable(next.Group?.Count ?? 1) != null)
            Tap(Desk(static desk => desk.IsCheckIn));
    }

    ReceptionViewPlacement Desk(Func<ReceptionViewPlacement, bool> isIt) => _session!.RestaurantView.Placements.OfType<ReceptionViewPlacement>().First(isIt);

    /// <summary>The smallest one that is free.</summary>
    TableViewPlacement? FindTable(int seats)
    {
        _session!.Tables.GetTablesByCleanState(_tables, CleanState.Clean);
        _session.Tables.GetTablesByOccupancy(_others, isOccupied: true);
        return _tables.Where(table => table.IsViewInstantiated && table.GetClientSlotsCount >= seats && !_others.Contains(table)).MinBy(static table => table.GetClientSlotsCount);
    }

    void LeadWaiter()
    {
        if (!IsFree(AgentType.Waiter))
            return;
        var hands = _session!.AgentManager.WaiterHands!;
        var dirty = FindDirt();
        if (dirty != null && hands.Contains(ItemCode.Cleaner))
        {
            dirty();
            return;
        }
        if (_clients.Exists(static client => client.CurrentWish is HeaterWarmUpWishStep) && Find<HeaterViewPlacement>() is { View.Value.IsWorking.Value: false } heater)
        {
            TryBring([_session.Restaurant.ItemsDB.Get(ItemCode.Fuel)!], hands, () => Tap(heater));
            return;
        }
        // Who has waited longest comes first.
        foreach (var client in _clients.Where(static client => client.CurrentWish is OrderWishStep { IsComplete: false }).OrderBy(static client => client.CurrentWish!.PatienceTimer?.Remaining))
            if (TryServe(client, ((OrderWishStep)client.CurrentWish!).RemainingItems, hands))
                return;
        if (dirty != null && !TryFetch(_session.Restaurant.ItemsDB.Get(ItemCode.Cleaner)!, hands))
            hands.RemoveSlot(HandSlot.Left);   // what he brought for somebody who has gone
    }

    /// <summary>How to send somebody there.</summary>
    Action? FindDirt()
    {
        if (_session!.Toilet is { IsActive: true, IsDirty: true, IsBusy: false, Placement: { } toilet })
            return () => Tap(toilet);
        _session.Tables.GetTablesByCleanState(_tables, CleanState.Dirty, CleanState.Stained);
        return _tables is [var table, ..] ? () => Tap(table) : null;
    }

    bool TryServe(Client client, IReadOnlyList<BaseItemConfig> items, IAgentHands hands)
    {
        if (client.PreviousWish is VendingReturnWishStep)
        {
            Tap(Find<VendingViewPlacement>());
            return true;
        }
        if (client.PreviousWish is GoToBuffetWishStep)
            return TryBring([_session!.Restaurant.EquipmentDB.Get<BuffetConfig>()!.RefillItem!], hands, () => Tap(Find<BuffetViewPlacement>()));
        return _session!.Tables.TryGetClientTable(client.Id, out var table, out _) ? TryBring(items, hands, () => Tap(table!))
            : TryBring(items, hands, () => Tap(Find<StallViewPlacement>()));
    }

    T Find<T>() => _session!.RestaurantView.Placements.OfType<T>().First();

    bool TryBring(IReadOnlyList<BaseItemConfig> items, IAgentHands hands, Action tap)
    {
        if (items.FirstOrDefault(item => !hands.Contains(item)) is { } missing && TryFetch(missing, hands))
            return true;
        if (!items.Any(hands.Contains))
            return false;
        tap();
        return true;
    }

    /// <summary>The next step on the way to an item. False when it has to wait for a machine, or for a free hand.</summary>
    bool TryFetch(BaseItemConfig item, IAgentHands hands)
    {
        if (item is ICompositeItem composite)
        {
            // Ingredients come last: the machine that has them makes the dish out of what the waiter brings.
            BaseItemConfig[] parts = [.. composite.PrimaryRecipe.Components.OrderBy(static part => part.Code.IsIngredient())];
            return TryFetch(hands.Contains(parts[0]) ? parts[1] : parts[0], hands);
        }
        if (hands.IsFull && !item.Code.IsIngredient())
            return false;
        if (_session!.RestaurantView.Placements.OfType<ProductionMachineViewPlacement>().FirstOrDefault(machine => machine.ProductCode == item.Code) is not { View.Value: { } view } machine)
            return false;
        var works = _session.Restaurant.EquipmentDB.Get<MachineConfig>(machine.Code)!.ProductionMode;
        if (works == ProductionMode.Auto && !item.Code.IsIngredient() && view.Animator?.GetInteger("Available") == 0)
            return false;
        Tap(machine);
        return true;
    }

    static void Tap<TView>(ViewPlacement<TView> equipment) where TView : AnimatedViewBase => equipment.View.Value?.CastBegin(-1, 0, 0);
}
