using Engine;

namespace Game.Config;

/// <summary>An item that no upgrade changes.</summary>
public sealed class SimpleItemConfig : BaseItemConfig
{
    [Authored] ItemViewReference ViewReference = new();
    [Authored] int _restaurantLevelLock;

    public int RestaurantLevelLock => _restaurantLevelLock;

    public override Task<Sprite?> LoadView(ItemViewKind kind) => ViewReference.LoadView(kind);

    internal override IEnumerable<ItemViewReference> AllViews => [ViewReference];
}
