using System.Linq;
using Game.Clients;
using Game.Config;
using Game.Equipment;
using Game.World;

namespace Game.Level;

/// <summary>
/// Notices that a level cannot go on in which nothing may go into the bin: the waiter carries two things that nobody wants, and has no
/// hand for the cloth, while there is no clean table for anybody who might want them.
/// </summary>
static class DeadEnd
{
    public static bool IsReached(GameSession session) =>
        session.Targets.IsForbidden(LevelConstraintConfig.Constraints.DropNotAllowed)
        && session.AgentManager.WaiterHands is { IsFull: true } hands
        && !hands.Contains(ItemCode.Cleaner)
        && !hands.Contains(ItemCode.Fuel)   // the fire takes wood at any time
        && !HasFreeTable(session.Tables)
        && !CanFillOven(session.Restaurant, hands)
        && !IsAnythingWanted(session, hands);

    static bool HasFreeTable(ITableStation tables)
    {
        var (clean, taken) = (new List<TableViewPlacement>(), new List<TableViewPlacement>());
        tables.GetTablesByCleanState(clean, CleanState.Clean);
        tables.GetTablesByOccupancy(taken, isOccupied: true);
        return clean.Exists(table => table.CurrentLevel >= 0 && !taken.Contains(table));
    }

    /// <summary>Whether a machine that works by itself takes something off the waiter's hands.</summary>
    static bool CanFillOven(RestaurantConfig restaurant, IAgentHands hands) => restaurant.EquipmentDB
        .OfType<MachineConfig>()
        .Where(static machine => machine.ProductionMode == ProductionMode.Auto && machine.Product.Code.IsIngredient())
        .Any(oven => hands.Items.Values.Any(carried => restaurant.ItemsDB.TryFindComposite(carried, oven.Product, out _)));

    static bool IsAnythingWanted(GameSession session, IAgentHands hands)
    {
        var guests = new List<Client>();
        session.Clients.CopyClientsTo(guests);
        return guests
            .Where(guest => guest.CurrentWish is OrderWishStep || session.Tables.TryGetClientTable(guest.Id, out _, out _))
            .SelectMany(static guest => guest.Orders)
            .SelectMany(static order => order.RemainingItems)
            .Any(dish => hands.Contains(ItemCode.Universal) || hands.Items.Values.Any(dish.IsMadeWith));
    }
}
