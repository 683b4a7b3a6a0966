using Game.Config;

namespace Game.Equipment;

/// <summary>A machine as lessons use it.</summary>
public interface IProductionMachine
{
    ItemCode Code { get; }

    /// <summary>It makes this item.</summary>
    bool Provides(BaseItemConfig item);

    /// <summary>Puts an item into it that nobody had to make.</summary>
    void AddProduct(BaseItemConfig item);
}
