using System.Linq;
using Game.Clients;
using Game.Config;
using Game.Level;
using Game.World;

namespace Game.Equipment;

/// <summary>Gives guests what the waiter has brought for them.</summary>
sealed class DishServer(GameSession session)
{
    readonly BaseItemConfig? _universalDish = session.Restaurant.ItemsDB.Get(ItemCode.Universal);

    /// <summary>True when the hands hold something for an order.</summary>
    public bool HasAny(OrderWishStep order, IReadOnlyAgentHands hands) =>
        order.RemainingItems.Any(hands.Contains) || (_universalDish != null && hands.Contains(_universalDish));

    /// <summary>Hands over all of an order that the waiter has. One universal dish stands for all that is missing.</summary>
    /// <param name="onDelivered">Hears of every item that the guest gets.</param>
    /// <returns>What the guest pays for it; none when there was nothing for him.</returns>
    public int? Serve(ClientHandle guest, WishServiceSession service, IAgentHands hands, Action<BaseItemConfig>? onDelivered = null)
    {
        var order = (OrderWishStep)service.Wish;
        int? price = null;
        var isUniversalUsed = false;
        for (var i = order.RemainingItems.Count - 1; i >= 0; i--)
        {
            var item = order.RemainingItems[i];
            if (!hands.Contains(item) || !hands.Remove(item))
            {
                if (!isUniversalUsed && (_universalDish == null || !hands.Contains(_universalDish)))
                    continue;
                isUniversalUsed = true;
            }
            price = (price ?? 0) + Deliver(guest, service, order, item);
            onDelivered?.Invoke(item);
        }
        if (isUniversalUsed)
            hands.Remove(_universalDish!);
        return price;
    }

    int Deliver(ClientHandle guest, WishServiceSession service, OrderWishStep order, BaseItemConfig item)
    {
        var orderable = item as IOrderableItem;
        var price = session.PriceCalculator.GetPrice(orderable?.Price ?? 0, order);
        if (order.TryDeliverItem(item) && !order.IsComplete)
            service.RefillPatience(PatienceTimer.RefillMode.Phase);
        guest.SetInteraction(new(orderable?.ClientInteraction ?? EatingMode.None, item));
        guest.SetStateFlag(ClientStateFlags.HasFood, true);
        return price;
    }
}
