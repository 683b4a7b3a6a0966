using System.Linq;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.World;

namespace DevTools;

/// <summary>
/// Says what somebody who plays a level well would tap next. It knows nothing but what can be seen, and sends nobody who is still busy.
/// </summary>
public sealed class NextTap : IDisposable
{
    readonly GameSession _session;
    readonly IDisposable _requests;
    readonly List<Client> _clients = [];
    readonly List<TableViewPlacement> _tables = [], _others = [];
    GameEvents.TableRequestArgs? _request;

    public NextTap(GameSession session)
    {
        _session = session;
        _requests = session.Events.OnTableRequest.AddListener(request => { _request = request; });
    }

    /// <summary>Gives a desk, or the table for the guest who stands there. None when the administrator has nothing to do.</summary>
    public BaseViewPlacement? ForAdministrator()
    {
        LookAround();
        if (_request is { Cancellation.IsCancellationRequested: false } request && IsChoosingTable(request.ClientId))
            return FindTable(Math.Max(request.GroupIds?.Count ?? 1, 1));
        _request = null;
        if (!IsFree(AgentType.Admin))
            return null;
        if (_clients.Exists(static client => client.CurrentWish is ReceptionPayWish { State: WishStep.WishState.Process }))
            return Find<ReceptionViewPlacement>(static desk => desk.IsCheckOut);
        var checkIn = Find<ReceptionViewPlacement>(static desk => desk.IsCheckIn);
        return checkIn != null && FindFirstInLine(checkIn) is { } next && FindTable(next.Group?.Count ?? 1) != null ? checkIn : null;
    }

    /// <summary>Finds the guest who stands in front. He need not have come first, for some warm up on the way.</summary>
    Client? FindFirstInLine(ReceptionViewPlacement desk)
    {
        var front = desk.GetLineCoordinates(0).Position;
        return _clients.Where(AsksForTable).MinBy(client => Vector3.DistanceSquared(client.View.Transform.Position, front));
    }

    /// <summary>Whether the guest has asked for a table and has none yet, whatever the administrator does meanwhile.</summary>
    bool IsChoosingTable(string guest) => _clients.Exists(client => client.Id == guest && AsksForTable(client));

    static bool AsksForTable(Client client) => client.CurrentWish is TableRequestWishStep { State: WishStep.WishState.Process };

    /// <summary>Gives nothing when the waiter has nothing to do, or has to wait for a machine or for a free hand.</summary>
    public BaseViewPlacement? ForWaiter()
    {
        if (!IsFree(AgentType.Waiter))
            return null;
        LookAround();
        var hands = _session.AgentManager.WaiterHands!;
        var dirty = FindDirt();
        if (dirty != null && hands.Contains(ItemCode.Cleaner))
            return dirty;
        if (_clients.Exists(static client => client.CurrentWish is HeaterWarmUpWishStep)
            && Find<HeaterViewPlacement>() is { View.Value.IsWorking.Value: false } heater)
            return Bring([_session.Restaurant.ItemsDB.Get(ItemCode.Fuel)!], hands, heater);
        if (dirty != null && IsCleaningUrgent() && FetchCleaner(hands) is { } cleaner)
            return cleaner;
        Client[] hungry =
        [
            .. _clients
                .Where(static client => client.CurrentWish is OrderWishStep { IsComplete: false })
                .OrderBy(static client => client.CurrentWish!.PatienceTimer?.Remaining),
        ];
        foreach (var client in hungry)
            if (Serve(client, ItemsFor(client), hands) is { } next)
                return next is TableViewPlacement && TakeAlong(hungry, client, hands) is { } machine ? machine : next;
        return dirty == null ? null : FetchCleaner(hands);
    }

    static IReadOnlyList<BaseItemConfig> ItemsFor(Client hungry) => ((OrderWishStep)hungry.CurrentWish!).RemainingItems;

    ProductionMachineViewPlacement? FetchCleaner(IAgentHands hands) => Fetch(_session.Restaurant.ItemsDB.Get(ItemCode.Cleaner)!, hands);

    void LookAround()
    {
        _clients.Clear();
        _session.Clients.CopyClientsTo(_clients);
    }

    /// <summary>Whether the level is lost when flies come.</summary>
    bool IsCleaningUrgent() => Array.Exists(_session.Targets.Constraints,
        static rule => rule.Constraint == LevelConstraintConfig.Constraints.FliesNotAllowed);

    /// <summary>Finds a toilet or a table that has to be cleaned.</summary>
    public BaseViewPlacement? FindDirt()
    {
        if (_session.Toilet is { IsActive: true, IsDirty: true, IsBusy: false, Placement: { } toilet })
            return toilet;
        _session.Tables.GetTablesByCleanState(_tables, CleanState.Dirty, CleanState.Stained);
        return _tables is [var table, ..] ? table : null;
    }

    public bool IsFree(AgentType agent) => !_session.AgentManager.HasWork(agent);

    /// <summary>Finds the smallest free table that has so many seats.</summary>
    TableViewPlacement? FindTable(int seats)
    {
        _session.Tables.GetTablesByCleanState(_tables, CleanState.Clean);
        _session.Tables.GetTablesByOccupancy(_others, isOccupied: true);
        return _tables
            .Where(table => table.IsViewInstantiated && table.GetClientSlotsCount >= seats && !_others.Contains(table))
            .MinBy(static table => table.GetClientSlotsCount);
    }

    BaseViewPlacement? Serve(Client client, IReadOnlyList<BaseItemConfig> items, IAgentHands hands)
    {
        if (client.PreviousWish is VendingReturnWishStep)
            return Find<VendingViewPlacement>();
        if (client.PreviousWish is GoToBuffetWishStep)
            return Bring([_session.Restaurant.EquipmentDB.Get<BuffetConfig>()!.RefillItem!], hands, Find<BuffetViewPlacement>());
        BaseViewPlacement? place = _session.Tables.TryGetClientTable(client.Id, out var table, out _) ? table : Find<StallViewPlacement>();
        return hands.Contains(ItemCode.Universal)   // it stands for everything that can be ordered
            ? place
            : Bring(items, hands, place);
    }

    /// <summary>Finds something for another guest that the waiter can take along in his free hand.</summary>
    ProductionMachineViewPlacement? TakeAlong(Client[] hungry, Client served, IAgentHands hands)
    {
        if (hands.IsFull)
            return null;
        return hungry
            .Where(client => client != served)
            .SelectMany(ItemsFor)
            .Where(static item => item is not ICompositeItem)
            .Select(item => Fetch(item, hands))
            .FirstOrDefault(static machine => machine != null);
    }

    /// <summary>Gives the machine of an item that the hands still need, or the place to bring them to.</summary>
    BaseViewPlacement? Bring(IReadOnlyList<BaseItemConfig> items, IAgentHands hands, BaseViewPlacement? to)
    {
        if (items.FirstOrDefault(item => !hands.Contains(item)) is { } missing && Fetch(missing, hands) is { } machine)
            return machine;
        return items.Any(hands.Contains) ? to : null;
    }

    /// <summary>Finds the next machine on the way to an item.</summary>
    ProductionMachineViewPlacement? Fetch(BaseItemConfig item, IAgentHands hands)
    {
        if (item is ICompositeItem composite)
        {
            // Ingredients come last: the machine that has them makes the dish out of what the waiter brings.
            BaseItemConfig[] parts = [.. composite.PrimaryRecipe.Components.OrderBy(static part => part.Code.IsIngredient())];
            if (hands.Contains(parts[0]))
                return Fetch(parts[1], hands);
            // An oven needs no waiter while it bakes. He comes back for what he has put in.
            var oven = parts[1].Code.IsIngredient() ? FindMachine(parts[1]) : null;
            if (oven != null && WorksAlone(oven) && (oven.IsWorking.Value || HasReady(oven)))
                return HasReady(oven) && !hands.IsFull ? oven : null;
            return Fetch(parts[0], hands);
        }
        if (hands.IsFull && !item.Code.IsIngredient())
            return null;
        if (FindMachine(item) is not { IsViewInstantiated: true } machine)
            return null;
        return item.Code.IsIngredient() || !WorksAlone(machine) || HasReady(machine) ? machine : null;
    }

    ProductionMachineViewPlacement? FindMachine(BaseItemConfig product) =>
        Find<ProductionMachineViewPlacement>(machine => machine.ProductCode == product.Code);

    bool WorksAlone(ProductionMachineViewPlacement machine) =>
        _session.Restaurant.EquipmentDB.Get<MachineConfig>(machine.Code)!.ProductionMode == ProductionMode.Auto;

    static bool HasReady(ProductionMachineViewPlacement machine) => machine.View.Value?.Animator?.GetInteger("Available") != 0;

    T? Find<T>(Func<T, bool>? isIt = null) where T : BaseViewPlacement =>
        _session.RestaurantView.Placements.OfType<T>().FirstOrDefault(isIt ?? (static _ => true));

    public void Dispose() => _requests.Dispose();
}
