using Game.Config;

namespace Game.Clients;

/// <summary>The guest was handed something to hold, such as a snack at the desk.</summary>
public sealed class HeldItemPayload(BaseItemConfig item) : IWishPayload
{
    public BaseItemConfig Item { get; } = item;
}
