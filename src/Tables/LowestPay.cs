using System.Linq;
using Game.Config;
using Game.Models;

namespace Tables;

/// <summary>
/// Calculates the least that guests pay when all are served in time, whatever they happen to order. The player is thought to have the
/// equipment that was recommended ten levels before, because he must be able to win although he is late with upgrades.
/// </summary>
sealed class LowestPay(ItemTable items, EquipmentTable equipment)
{
    const int Late = 10;   // levels after which all players are expected to have an upgrade

    public int Of(GuestTables.Kind guest, LevelId level)
    {
        var orders = (guest.Orders.GetValueOrDefault(level.Restaurant) ?? []).ConvertAll(static o => o.Order);
        orders.RemoveAll(order => !IsServed(order.code1) || !IsServed(order.code2));
        return Tip(EquipmentParameter.AssignationPrice) + Tip(EquipmentParameter.Tips) + PriceOf(orders, place: 1, guest.LeastOrders);

        bool IsServed(ItemCode code) => items.IsServed(code, level);

        int Tip(EquipmentParameter tip) => equipment.Upgrades
            .Where(upgrade => upgrade.Restaurant == level.Restaurant)
            .Select(upgrade => ValueOf(upgrade, tip, level))
            .FirstOrDefault(static value => value > 0);

        // Guests order nothing twice, and always something whose priority is nearest to the number of the order.
        int PriceOf(List<TraitOrderConfig> left, int place, int most)
        {
            if (left.Count == 0 || place > most)
                return 0;
            var priority = left.MinBy(order => Math.Abs(order.priority - place))!.priority;
            return left.Where(order => order.priority == priority).Min(order =>
            {
                var rest = PriceOf([.. left.Where(other => other != order)], place + 1, most);
                return PriceOfItem(order.code1) + PriceOfItem(order.code2) + rest;
            });
        }

        int PriceOfItem(ItemCode code) => items.Find(level.Restaurant, code) switch
        {
            { Recipes: [var (first, second), ..] } => PriceOfItem(first) + PriceOfItem(second),
            { } => equipment.Find(level.Restaurant, $"{code}") is { } found ? ValueOf(found.Upgrade, EquipmentParameter.Price, level) : 0,
            null => 0,
        };
    }

    static int ValueOf(EquipmentTable.Upgrade upgrade, EquipmentParameter parameter, LevelId level)
    {
        var index = Array.IndexOf(upgrade.Parameters, parameter);
        if (index < 0)
            return 0;
        var owned = Array.FindLast(upgrade.Levels, l => l.Recommended + Late <= level.Level) ?? upgrade.Levels[0];
        return (int)owned.Values[index];
    }
}
