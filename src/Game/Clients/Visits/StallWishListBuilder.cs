using Game.Config;

namespace Game.Clients;

/// <summary>At a stall in the street guests stand, order, and go.</summary>
public sealed class StallWishListBuilder : ScriptableWishListBuilder
{
    protected override void Build(Visit visit)
    {
        var isThere = visit.Has(ClientSequenceJConfig.NodeFlags.HotStart);
        visit.Add(new GoToStallWishStep { PlaceImmediately = isThere });
        if (isThere)
            visit.Add(new ReadyWishStep());
        var orders = visit.GetOrders(nameof(StallWishListBuilder));
        for (var i = 0; i < orders.Count; i++)
            visit.AddOrder(orders, i);
        visit.Add(new StallOutWish());
        visit.Add(new LeaveWishStep());
    }
}
