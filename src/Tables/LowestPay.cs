using System.Linq;
using Game.Config;
using Game.Models;

namespace Tables;

/// <summary>
/// What guests pay at least who are all served in time, whatever they happen to order, and with equipment that was recommended ten
/// levels before. Whoever is late with upgrades must be able to win too.
/// </summary>
sealed class LowestPay(ItemTable items, EquipmentTable equipment)
{
    /// <summary>Levels after which everybody is expected to have an upgrade.</summary>
    const int Late = 10;

    public int Of(GuestTables.Kind guest, LevelId level)
    {
        var orders = (guest.Orders.GetValueOrDefault(level.Restaurant) ?? []).ConvertAll(static o => o.Order);
        orders.RemoveAll(order => !IsServed(order.code1) || !IsServed(order.code2));
        return Tip(EquipmentParameter.AssignationPrice) + Tip(EquipmentParameter.Tips) + PriceOf(orders, place: 1, guest.LeastOrders);

        bool IsServed(ItemCode code) => items.IsServed(code, level);

        int Tip(EquipmentParameter tip) => equipment.Upgrades.Where(u => u.Restaurant == level.Restaurant).Select(u => ValueOf(u, tip, level)).FirstOrDefault(static value => value > 0);

        // As guests choose: nothing twice, and at each place what suits it best.
        int PriceOf(List<TraitOrderConfig> left, int place, int most)
        {
            if (left.Count == 0 || place > most)
                return 0;
            var priority = left.MinBy(order => Math.Abs(order.priority - place))!.priority;
            return left.Where(order => order.priority == priority)
                .Min(order => PriceOfItem(order.code1) + PriceOfItem(order.code2) + PriceOf([.. left.Where(other => other != order)], place + 1, most));
        }

        int PriceOfItem(ItemCode code) => items.Find(level.Restaurant, code) switch
        {
            { Recipes: [var (first, second), ..] } => PriceOfItem(first) + PriceOfItem(second),
            { } => equipment.Find(level.Restaurant, $"{code}") is { } found ? ValueOf(found.Upgrade, EquipmentParameter.Price, level) : 0,
            null => 0,
        };
    }

    static int ValueOf(EquipmentTable.Upgrade upgrade, EquipmentParameter parameter, LevelId level) => Array.IndexOf(upgrade.Parameters, parameter) is >= 0 and var index
        ? (int)(Array.FindLast(upgrade.Levels, l => l.Recommended + Late <= level.Level) ?? upgrade.Levels[0]).Values[index] : 0;
}
