using Engine;

namespace Game.Config;

/// <summary>One level of equipment or of an item.</summary>
public interface IEquipmentLevel
{
    void ReleaseViews();

    Task<Sprite?> LoadIcon(IconSize size);

    /// <summary>The level of the restaurant from which on there is this one.</summary>
    int RestaurantLevelLock { get; set; }
}
