using Game.Config;

namespace Game.Clients;

/// <summary>The guest was given an item.</summary>
public sealed class WishItemPayload(BaseItemConfig item) : IWishPayload
{
    public BaseItemConfig Item { get; } = item;
}
