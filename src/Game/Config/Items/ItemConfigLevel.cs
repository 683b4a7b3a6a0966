using Engine;

namespace Game.Config;

/// <summary>A level of an item: what one upgrade brings.</summary>
[Authored]
public abstract class ItemConfigLevel : IEquipmentLevel
{
    [Authored] ItemViewReference ViewReference = new();
    [Authored] int _restaurantLevelLock;

    public int RestaurantLevelLock { get => _restaurantLevelLock; set => _restaurantLevelLock = value; }

    internal ItemViewReference View => ViewReference;

    public Task<Sprite?> LoadView(ItemViewKind kind) => ViewReference.LoadView(kind);

    public Task<Sprite?> LoadIcon(IconSize size) => LoadView(size == IconSize.Large ? ItemViewKind.LargeIcon : ItemViewKind.SmallIcon);

    public void ReleaseViews() => ViewReference.Release();
}

[Authored]
public sealed class OrderableConfigLevel : ItemConfigLevel
{
    [Authored] int _price;

    public int Price { get => _price; set => _price = value; }
}

[Authored]
public sealed class FuelConfigLevel : ItemConfigLevel
{
    [Authored] double _workDuration;

    /// <summary>How long one piece burns, in seconds.</summary>
    public double WorkDuration { get => _workDuration; set => _workDuration = value; }
}

[Authored]
public sealed class CleanerConfigLevel : ItemConfigLevel
{
    [Authored] double _cleanDuration;

    /// <summary>How long one table takes, in seconds.</summary>
    public double CleanDuration { get => _cleanDuration; set => _cleanDuration = value; }
}
