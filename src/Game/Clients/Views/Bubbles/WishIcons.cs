using Engine;
using Game.Config;

namespace Game.Clients;

/// <summary>The pictures of what a guest has ordered, as his bubble or that of his table shows them.</summary>
static class WishIcons
{
    /// <summary>Loads the pictures of the first two items that are still to be brought.</summary>
    public static async Task<(Sprite? First, Sprite? Second)> Load(OrderWishStep order)
    {
        var items = order.RemainingItems;
        var first = items.Count > 0 ? items[0].LoadView(ItemViewKind.SmallIcon) : null;
        var second = items.Count > 1 ? items[1].LoadView(ItemViewKind.SmallIcon) : null;
        return (first == null ? null : await first, second == null ? null : await second);
    }
}
