using Engine;

namespace Game.Config;

/// <summary>A level of equipment or of an item: what one upgrade brings.</summary>
public interface IEquipmentLevel
{
    void ReleaseViews();

    Task<Sprite?> LoadIcon(IconSize size);

    /// <summary>The first level of the restaurant in which this upgrade can be bought.</summary>
    int RestaurantLevelLock { get; set; }
}
