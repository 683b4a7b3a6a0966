using System.Linq;
using Engine;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.Level;
using Game.World;

namespace Game.Tests.Level;

/// <summary>Plays a level as somebody does who has understood it: taps what is needed next, and only what he could see and touch.</summary>
sealed class PatientPlayer
{
    readonly GameSession _session;
    readonly List<Client> _guests = [];
    int _tasks;

    public PatientPlayer(GameSession session)
    {
        _session = session;
        session.Events.OnServentaQueueChanged.AddListener(change =>
        {
            if (change.Agent == AgentType.Waiter)
                _tasks = change.Queue.Count;
        });
    }

    IAgentHands Hands => _session.AgentManager.WaiterHands!;

    IEnumerable<T> All<T>() where T : BaseViewPlacement => _session.RestaurantView.Placements.OfType<T>().Where(static placement => placement.IsViewInstantiated);

    public void Act()
    {
        _guests.Clear();
        _session.Clients.CopyClientsTo(_guests);
        foreach (var desk in All<ReceptionViewPlacement>())
            Tap(desk);
        if (All<TableViewPlacement>().FirstOrDefault(static table => table.View.Value!.Animator!.GetBool("IsHighlighted") && table.View.Value.Animator.GetBool("IsSelectable")) is { } free)
            Tap(free);
        else if (_tasks == 0 && !_session.AgentManager.IsBusy(AgentType.Waiter) && !ServeSomebody())
            CleanUp();
    }

    /// <summary>Whoever has waited longest comes first, if something can be done for him now.</summary>
    bool ServeSomebody()
    {
        foreach (var guest in _guests.OrderBy(static guest => guest.CurrentWish?.PatienceTimer?.Remaining ?? double.PositiveInfinity))
        {
            switch (guest.CurrentWish)
            {
                case OrderWishStep { IsComplete: false } order when _session.Tables.TryGetClientTable(guest.Id, out var table, out _):
                    if (order.RemainingItems.Any(Hands.Contains) ? Tap(table!) : Fetch(order.RemainingItems[0]))
                        return true;
                    break;
                case OrderWishStep { Result: null } order when All<BuffetViewPlacement>().FirstOrDefault() is { } buffet && _session.Restaurant.EquipmentDB.Get<BuffetConfig>()!.ProductionItem == order.Items[0]:
                    if (Bring(_session.Restaurant.EquipmentDB.Get<BuffetConfig>()!.RefillItem!, buffet))
                        return true;
                    break;
                case OrderWishStep { Result: null } when All<VendingViewPlacement>().FirstOrDefault() is { } vending:
                    return Tap(vending);
                case HeaterWarmUpWishStep when All<HeaterViewPlacement>().FirstOrDefault() is { View.Value.IsWorking.Value: false } heater:
                    if (Bring(_session.Restaurant.ItemsDB.Get<FuelItemConfig>()!, heater))
                        return true;
                    break;
                case ToiletUseWishStep when _session.Toilet is { IsDirty: true, IsCleaning: false, Placement: { } toilet }:
                    if (Bring(_session.Restaurant.ItemsDB.Get<CleanerItemConfig>()!, toilet))
                        return true;
                    break;
            }
        }
        return false;
    }

    void CleanUp()
    {
        var dirty = new List<TableViewPlacement>();
        _session.Tables.GetTablesByCleanState(dirty, CleanState.Dirty, CleanState.Stained);
        if (dirty.Count > 0)
            Bring(_session.Restaurant.ItemsDB.Get<CleanerItemConfig>()!, dirty[0]);
        else if (Hands.IsFull && !_guests.Exists(guest => guest.CurrentWish is OrderWishStep order && order.RemainingItems.Any(Hands.Contains)))
            Hands.RemoveSlot(HandSlot.Left);   // nobody wants it
    }

    bool Bring<TView>(BaseItemConfig item, ViewPlacement<TView> place) where TView : AnimatedViewBase => Hands.Contains(item) ? Tap(place) : Fetch(item);

    /// <summary>The next step on the way to an item. False while there is none to take.</summary>
    bool Fetch(BaseItemConfig item)
    {
        if (MachineFor(item) is { } machine)
            return MakeRoom() && (CountReady(machine) > 0 || IsManual(machine)) && Tap(machine);
        if (item is not ICompositeItem dish)
            return false;
        var (finish, start) = dish.PrimaryRecipe.SecondComponent!.Code.IsIngredient()
            ? (dish.PrimaryRecipe.SecondComponent, dish.PrimaryRecipe.FirstComponent!) : (dish.PrimaryRecipe.FirstComponent!, dish.PrimaryRecipe.SecondComponent);
        if (MachineFor(finish) is not { } finisher)
            return false;
        if (CountReady(finisher) > 0)
            return MakeRoom() && Tap(finisher);
        return !finisher.IsWorking.Value && (Hands.Contains(start) ? Tap(finisher) : Fetch(start));
    }

    bool MakeRoom()
    {
        if (Hands.IsFull)
            Hands.RemoveSlot(HandSlot.Left);
        return true;
    }

    ProductionMachineViewPlacement? MachineFor(BaseItemConfig item) => All<ProductionMachineViewPlacement>().FirstOrDefault(machine => machine.ProductCode == item.Code);

    static int CountReady(ProductionMachineViewPlacement machine) => machine.View.Value!.Animator!.GetInteger("Available");

    bool IsManual(ProductionMachineViewPlacement machine) => _session.Restaurant.EquipmentDB.Get<MachineConfig>(machine.Code)!.ProductionMode == ProductionMode.Manual;

    static bool Tap<TView>(ViewPlacement<TView> place) where TView : AnimatedViewBase => place.View.Value!.CastBegin(0, 0, 0);
}
